import { gatewayPath, httpGet } from '../http'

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

export const loadPost = (id: string | number) =>
  httpGet<BusinessPost>(gatewayPath`/social/business/getBusinessDetail/${id}`)
