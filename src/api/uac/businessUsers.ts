/** Colleagues who can be named on a business document. */
import { postRead } from '../endpoint'

export interface BusinessUser {
  userId: string
  nickName: string
  mobileNo: string
  roleName: string
  faceUrl?: string
}

/** The kind of document that a business user is looked for; null for any. */
export const BusinessUserScope = {
  spotPurchase: 1,
  futuresPurchase: 2,
  purchaseReturn: 3,
  spotSale: 4,
  futuresSale: 5,
  salesReturn: 6,
  payment: 7,
  collection: 8,
  adjustment: 9,
} as const
export type BusinessUserScope = (typeof BusinessUserScope)[keyof typeof BusinessUserScope]

export interface BusinessUserQuery {
  keyword: string
  /** Somebody to leave out. */
  userId: string | null
  type: BusinessUserScope | null
}

export const list = postRead<[BusinessUserQuery], BusinessUser[]>('/uac/queryBusiness')
