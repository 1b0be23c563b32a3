export interface Address {
  addressProvince?: string | null
  addressCity?: string | null
  addressDetail?: string | null
}

export const formatAddress = ({ addressProvince, addressCity, addressDetail }: Address) =>
  [addressProvince, addressCity, addressDetail].filter(Boolean).join('') || '-'
