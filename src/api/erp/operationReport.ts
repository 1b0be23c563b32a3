/** The figures of the business at a glance: texts for display (`…Desc`) beside the numbers that choose a colour. */
import { gatewayPath, httpGet, httpPost } from '../http'

/** 1 today, 2 this month, 3 this quarter, 4 this year. */
export type DayType = 1 | 2 | 3 | 4
/** 1 all holdings, 2 in stock, 3 in transit. */
export type HoldingScope = 1 | 2 | 3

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

export const analysis = (scope: HoldingScope) =>
  httpGet<AnalysisInfo>(gatewayPath`/erp/report/operation/getAnalysisInfo/${scope}`)

export const manage = (dayType: DayType) =>
  httpPost<ManageInfo>('/erp/report/operation/getManageInfo', { dayType })

export const sale = (dayType: DayType) => httpPost<SaleInfo>('/erp/report/operation/getSaleInfo', { dayType })

export const purchase = (dayType: DayType) =>
  httpPost<PurchaseInfo>('/erp/report/operation/getPurchaseInfo', { dayType })

export const fund = () => httpGet<FundInfo>('/erp/report/operation/getFundInfo')

export const inventory = () => httpGet<InventoryInfo>('/erp/report/operation/getInventoryInfo')
