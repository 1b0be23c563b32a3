/** The offer sheet: the organisation's one list of the goods that its staff may offer. */
import { post, postRead } from '../endpoint'
import type { Code, Figure } from './shared'

export const OfferRight = {
  editSheet: 'erp:offer:saveOfferFormList',
  report: 'erp:offer:saveReportList',
  decide: 'erp:offer:saveReportAudit',
} as const

/** A row as it is edited and saved. */
export interface EditRow {
  /** Empty for a row that was added. */
  id: string
  goodsId: string
  /** 0 goods, 1 combination. */
  goodsType: 0 | 1 | null
  goodsName: string
  country?: Code | null
  countryDesc?: string | null
  plantNo?: string | null
  /** Both levels, joined by a blank. */
  standard?: string | null
  leanRatioDesc?: string | null
  /** Yuan for a kilogram. */
  guidePrice: Figure
  /** Kilograms that are left. Approved reports may take it below 0. */
  offerFormGoodsAmount: Figure
}

export interface OfferSheetRow extends EditRow {
  version: number | null
  goodsNo: string
  goodsCategory: Code
  goodsPhotoUrl?: string | null
  countryPlantNo: string
  leanRatio?: Code | null
  guidePriceDesc: string
  offerFormGoodsAmountDesc: string
  /** 0: approvers should look at it. */
  isHaveRecord: 0 | 1 | null
}

export interface OfferSheet {
  offerId: string
  version: number | null
  offerList: OfferSheetRow[]
  /** The reports that wait for a decision. */
  offerRecordCount: number
  totalGuideAmount: Figure
  totalOfferFormGoodsAmount: Figure
}

export interface SheetChange {
  offerId: string
  version: number | null
  dto: EditRow[]
  /** The rows that were removed. */
  ids: string[]
}

export interface SheetQuery {
  goodsName: string
  isAllGoods?: 1
}

/** Null for an organisation that has no sheet yet. */
export const load = postRead<[SheetQuery], OfferSheet | null>('/erp/offer/form/queryOfferFormList')
export const save = post<[SheetChange], null>('/erp/offer/form/saveOfferFormList')
