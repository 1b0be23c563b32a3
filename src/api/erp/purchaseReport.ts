/** What was bought, less what went back, and what is owed to the suppliers. */
import { postRead } from '../endpoint'
import type { AnalysisQuery, DailyQuery, DebtPeriod, Grouping, Sorted, Texts } from './reportQueries'

type Day = Texts<'createDateDesc' | 'weightDesc' | 'totalAmountDesc'>

export const dailyChart = postRead<
  [DailyQuery],
  {
    xaxisArray: string[]
    actualAmountYAxisArray: (number | null)[]
    actualWeightAxisArray: (number | null)[]
  }
>('/erp/report/purchase/getPurchaseChartInfo')

export const dailyRows = postRead<[DailyQuery], (Day & { tableDetailVoList?: Day[] })[]>(
  '/erp/report/purchase/getPurchaseTableInfo',
)

type GoodsQuery = AnalysisQuery & { type: Grouping }
type GroupNames = Texts<'goodsCategoryDesc' | 'goodsName' | 'countryPlantNo'>

export interface PurchaseTable<Names> {
  tableDetailVos: (Names & Texts<'weightDesc' | 'purchaseAmountDesc' | 'purchaseAveragePriceDesc'>)[]
  weight?: number
  purchaseAmount?: number
  purchaseAveragePrice?: number
}

export const shares = postRead<
  [GoodsQuery],
  { chartDetailVoList: (GroupNames & { totalAmount: number })[]; totalDesc?: string }
>('/erp/report/purchase/getPurchaseAnalysisCharInfo')

export const byGoods = postRead<[GoodsQuery], PurchaseTable<GroupNames & Texts<'standard'>>>(
  '/erp/report/purchase/getGoodsPurchaseAnalysisTableInfo',
)

/** Here the fields of the average price hold what is owed to the supplier. */
export const bySupplier = postRead<[AnalysisQuery], PurchaseTable<Texts<'supplierName'>>>(
  '/erp/report/purchase/getSupplierPurchaseAnalysisTableInfo',
)

type Debts = Texts<'beginShouldPayDesc' | 'addShouldPayDesc' | 'endShouldPayDesc'>

export const reconciliation = postRead<
  [Sorted & { dayType: DebtPeriod; supplierName: string }],
  Debts & { supplierReconciliationDetailVos: (Debts & Texts<'supplierName'>)[] }
>('/erp/report/purchase/getSupplierReconciliationInfo')
