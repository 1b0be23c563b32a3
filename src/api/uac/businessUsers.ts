/** Colleagues who can be named on a business document. */
import { post } from '../endpoint'

export interface BusinessUser {
  userId: string
  nickName: string
  mobileNo: string
  roleName: string
  faceUrl?: string
}

/**
 * The kind of document: 1 spot purchase, 2 futures purchase, 3 purchase return, 4 spot sale, 5 futures sale,
 * 6 sales return, 7 payment, 8 collection, 9 inventory adjustment; null for any.
 */
export type BusinessUserScope = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9

export interface BusinessUserQuery {
  keyword: string
  /** Somebody to leave out. */
  userId: string | null
  type: BusinessUserScope | null
}

export const list = post<[BusinessUserQuery], BusinessUser[]>('/uac/queryBusiness')
