import { get } from '../endpoint'
import type { Id } from '../envelope'

/** An offer or a buy request, as one product row. */
export interface BusinessPost {
  id: string
  /** False: somebody wants to buy. */
  isOffer: boolean
  goodsName: string
  countryDesc: string
  plantNosDesc: string
  weightDesc: string
  amountDesc: string
  briefIntroduction: string
  memo: string
}

export const loadPost = get<[id: Id], BusinessPost>('/social/business/getBusinessDetail/:id')
