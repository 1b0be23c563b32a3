/** The products that a user follows, on each side of the market apart. */
import { get, post } from '../endpoint'
import type { Id } from '../envelope'
import type { Code } from '../erp/shared'
import type { ProductCount, SideFlag } from './business'

export interface FocusGoods extends ProductCount {
  id: Id
  version: number | null
  goodsCategory?: Code
  /** Its countries and plant numbers as one text. */
  countryPlant: string
}

/** An empty list stands for all. */
export interface FocusDraft {
  id?: Id
  version?: number | null
  goodsCategory: Code
  goodsName: string
  businessCategory: Code[]
  country: Code[]
  /** Only with exactly one country. */
  plantNo: string[]
  isOffer: SideFlag
  /** The place in the user's list, from 1. */
  seq?: number
}

/** As it is read for editing: the lists are texts, joined by commas. */
export interface FocusRecord extends Omit<
  FocusDraft,
  'businessCategory' | 'country' | 'plantNo' | 'isOffer'
> {
  isOffer?: SideFlag
  businessCategorys: string
  countrys: string
  plantNos: string
}

export const list = get<[isOffer: SideFlag], FocusGoods[]>('/social/business/getFocusBusiness/:isOffer')
export const load = get<[id: Id], FocusRecord>('/social/businessFocusGoods/getFocusGoodById/:id')
export const save = post<[FocusDraft], null>('/social/businessFocusGoods/saveFocusGoods')
export const remove = post<[FocusGoods], null>('/social/businessFocusGoods/deleteFocusGoods')
/** All followed products of one side, in their new order. */
export const reorder = post<[{ id: Id; version: number | null }[]], null>(
  '/social/business/updateFocusGoodSeq',
)
