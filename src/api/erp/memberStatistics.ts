/** What was traded with one customer or supplier, and what was paid. */
import { postRead } from '../endpoint'

export interface MemberRange {
  id: string
  /** The first and the last day; null for all time. */
  startTime?: string | null
  endTime?: string | null
}

interface Returns {
  returnCountDesc: string
  returnAmountDesc: string
}

export const sales = postRead<
  [MemberRange],
  (Returns & { saleCountDesc: string; saleAmountDesc: string }) | null
>('/erp/customer/customerSaleSituation')

export const collections = postRead<
  [MemberRange],
  { infundAmountDesc: string; returnAmountDesc: string } | null
>('/erp/customer/customerInfundCollection')

export const purchases = postRead<
  [MemberRange],
  (Returns & { purchaseCountDesc: string; purchaseAmountDesc: string }) | null
>('/erp/supplier/supplierPurchaseSituation')

export const payments = postRead<
  [MemberRange],
  { paymentAmountDesc: string; returnAmountDesc: string } | null
>('/erp/supplier/supplierPaymentSituation')
