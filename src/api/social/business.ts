/** The market: offers and buy requests. Each product row of a post is a record of its own. */
import { get, post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { Code, Figure } from '../erp/shared'
import type { SocialUser } from './shared'

export const PostStatus = { open: 1, closed: 2 } as const
export const QueryType = { offers: 1, buyRequests: 2, mine: 3 } as const
export const OrderRule = { standard: 1, priceUp: 2, priceDown: 3 } as const

/** In paths and some bodies: 1 offers, 0 buy requests. */
export type SideFlag = 0 | 1

/** A picture of a product. It has an `id` once it is stored. */
export type Picture = { id?: Id; url: string; name?: string; fileSize?: number; fileType?: number }

/** What all product rows of a post share. */
interface PostFields {
  /** False: somebody wants to buy. */
  isOffer: boolean
  goodsCategory: Code
  /** 2 spot goods, 1 and 3 futures. */
  businessCategory: Code
  /** Where the goods lie, or where the buyer takes delivery. */
  addressProvince: string
  addressProvinceId: Id
  addressCity: string
  addressCityId: Id
  memo: string
}

interface GoodsFields {
  goodsName: string
  country: Code
  plantNo: { id?: Id; plantNo: string }[]
  /** Tonnes. */
  weight: Figure
  /** Yuan for a kilogram; may be empty. */
  amount: Figure
  leanRatio?: Code | null
  firstStandard?: string | null
  secondaryStandard?: string | null
}

export interface BusinessPost extends PostFields, GoodsFields {
  id: Id
  version: number | null
  goodId: Id
  goodVersion: number | null
  tag: { businessTag: Code }[]
  countryDesc: string
  plantNosDesc: string
  weightDesc: string
  amountDesc: string
  attachments: Picture[]
  /** Words with blanks between them. */
  briefIntroduction: string
  status: number
  statusDesc: string
  /** Milliseconds. */
  createdTime: number | null
  baseSocialUserVO?: SocialUser | null
}

/** A product row as it is saved. An edit names the post's `goodId` and `goodVersion`. */
export interface BusinessGoods extends GoodsFields {
  id?: Id
  version?: number | null
  /** `plantNo` as plain texts. */
  plantNoBind: string[]
  attachmentDTOS: Picture[]
  /** The pictures that the row started with. */
  attachments?: Picture[] | null
}

export interface PostDraft extends PostFields {
  id?: Id
  version?: number | null
  businessTags: { businessTag: Code }[]
  /** Of an edit: the keys of the tags as they were loaded. */
  tag?: Code[]
  businessGoodsDTOS: BusinessGoods[]
}

export interface BusinessPostQuery extends PageRequest {
  businessCategory: number[]
  country: number[]
  /** 0: every category. */
  goodsCategory: Code
  keyword: string
  orderBy: ''
  orderRuleType?: Code
  queryType: number
  tag: number[]
  /** Changed within so many days, today being the first; 0 is no limit. */
  updateTimeType: number
  /** Ids of cities, in spite of the name. */
  addressProvinceIds?: Id[]
}

/** A product with the number of its posts in the last three days. */
export interface ProductCount {
  goodsName: string
  businessCount: number | null
  /** Keys joined by commas. */
  country?: Code | null
}

export const loadPost = get<[id: Id], BusinessPost>('/social/business/getBusinessDetail/:id')
export const save = post<[PostDraft], null>('/social/business/saveOrUpdateBusiness')
export const close = post<[BusinessPost], null>('/social/business/closeBusiness')
export const recover = post<[BusinessPost], null>('/social/business/recoverBusiness')
export const remove = post<[BusinessPost], null>('/social/business/deleteBusiness')

/** For a search, and for the user's own posts. */
export const search = postRead<[BusinessPostQuery], PageResult<BusinessPost>>(
  '/social/business/queryBusinessWithPageList',
)
/** For a list that was opened with a preset filter. */
export const browse = postRead<[BusinessPostQuery], PageResult<BusinessPost>>(
  '/social/business/queryBusinessForMoreWithPageList',
)
export const postsOfUser = get<[userId: Id], BusinessPost[]>('/social/business/getUserBusiness/:userId')

/** The cities that posts of one side name. */
export const cities = get<[isOffer: SideFlag], { addressCity: string; addressCityId: Id }[]>(
  '/social/business/getCity/:isOffer',
)
export const products = postRead<[{ goodsCategory: Code; isOffer: SideFlag }], ProductCount[]>(
  '/social/business/queryMoreBusiness',
)
