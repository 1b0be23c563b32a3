/** The figures of the business at a glance: texts for display (`…Desc`) beside the numbers that choose a colour. */
import { get, postRead } from '../endpoint'
import type { Grouping, Texts } from './reportQueries'

export const DayType = { today: 1, thisMonth: 2, thisQuarter: 3, thisYear: 4 } as const
export type DayType = (typeof DayType)[keyof typeof DayType]

export const HoldingScope = { all: 1, inStock: 2, onTheWay: 3 } as const
export type HoldingScope = (typeof HoldingScope)[keyof typeof HoldingScope]

export interface AnalysisInfo {
  totalMarkDesc?: string
  totalCostDesc?: string
  earn?: number
  earnDesc?: string
  earnRate?: number
  earnRateDesc?: string
}

/** A figure, and how it compares with the period before. */
type Compared<Name extends string> = Partial<
  Record<`${Name}Desc` | `${Name}DayContrastDesc`, string> & Record<`${Name}DayContrast`, number>
>

export type ManageInfo = Compared<'profit' | 'earn' | 'cost' | 'totalAmount'>
export type SaleInfo = Compared<'weight' | 'totalAmount' | 'grossProfit' | 'debtAmount'> & {
  /** Kilograms in stock now. */
  currentWeightDesc?: string
}
export type PurchaseInfo = Compared<'totalAmount' | 'grossProfit' | 'shouldPay'>

export interface FundInfo {
  shouldReceiveDesc?: string
  shouldPayDesc?: string
}

export interface InventoryInfo {
  inventoryWeightDesc?: string
  inventoryAmountDesc?: string
}

export const analysis = get<[scope: HoldingScope], AnalysisInfo>(
  '/erp/report/operation/getAnalysisInfo/:scope',
)

export interface HoldingsQuery {
  /** The days of the purchases; empty texts for all time. */
  createDateBegin: string
  createDateEnd: string
  sourceType: Grouping
  type: HoldingScope
}

type GroupNames = Texts<'goodsCategoryDesc' | 'goodsName' | 'countryDescPlantNo'> &
  Texts<'countryDesc' | 'plantNo' | 'standard' | 'leanRatioDesc'>

export const holdings = postRead<[HoldingsQuery], { list: (GroupNames & AnalysisInfo)[] }>(
  '/erp/report/operation/getAnalysisDetailInfo',
)

export const manage = postRead<[{ dayType: DayType }], ManageInfo>('/erp/report/operation/getManageInfo')

export const sale = postRead<[{ dayType: DayType }], SaleInfo>('/erp/report/operation/getSaleInfo')

export const purchase = postRead<[{ dayType: DayType }], PurchaseInfo>(
  '/erp/report/operation/getPurchaseInfo',
)

export const fund = get<[], FundInfo>('/erp/report/operation/getFundInfo')

export const inventory = get<[], InventoryInfo>('/erp/report/operation/getInventoryInfo')
