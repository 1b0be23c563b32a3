/** What was sold, less what came back, and what the customers owe. */
import { postRead } from '../endpoint'
import type { AnalysisQuery, DailyQuery, DebtPeriod, Grouping, Sorted, Texts } from './reportQueries'

type Day = Texts<'date' | 'actualWeightTotalDesc' | 'actualAmountTotalDesc' | 'profitAmountTotalDesc'>

export const dailyChart = postRead<
  [DailyQuery],
  { xaxisArray: string[]; profitAxisArray: (number | null)[]; actualYAxisArray: (number | null)[] }
>('/erp/table/sale/querySaleOrderDailyPaper')

export const dailyRows = postRead<[DailyQuery], (Day & { logListVos?: Day[] })[]>(
  '/erp/table/sale/querySaleOrderDailyPaperList',
)

export interface SalesAnalysisQuery extends AnalysisQuery {
  /** 0 where the rows are people. */
  sourceType: Grouping | 0
  endDate: ''
  sortFlag: 0
  userId: 0
}

type Figures = Texts<'actualSaleWeightDesc' | 'actualSaleAmountDesc' | 'profitAmountDesc'>
type Totals = Texts<'actualSaleWeightTotalDesc' | 'actualSaleAmountTotalDesc' | 'profitAmountTotalDesc'>

export const byGoods = postRead<
  [SalesAnalysisQuery],
  {
    goodsAnalyseVos: (Figures & Texts<'goodsCategoryDesc' | 'goodsName' | 'nationalFactory' | 'standard'>)[]
    goodsRateVos: { goodsName: string; actualSaleAmount: number }[]
    actualSaleAmountTotalChartDesc?: string
    actualSaleWeightTotal?: number
    actualSaleAmountTotal?: number
    profitAmountTotal?: number
  }
>('/erp/table/sale/querySaleOrderGoodsAnalyse')

/** `operator` names the customer, or the salesman. */
export type SalesByPerson = Totals & { customerAnalyseVos: (Figures & Texts<'operator'>)[] }

export const byCustomer = postRead<[SalesAnalysisQuery], SalesByPerson>(
  '/erp/table/sale/querySaleOrderCustomerAnalyse',
)

export const bySalesman = postRead<[SalesAnalysisQuery], SalesByPerson>(
  '/erp/table/sale/querySaleOrderBusinessUserAnalyse',
)

export const reconciliation = postRead<
  [Sorted & { dataType: DebtPeriod; keyword: string }],
  Texts<'initialInfundTotalDesc' | 'addInfundTotalDesc' | 'endInfundTotalDesc'> & {
    customerReconciliationVos: Texts<
      'customerName' | 'initialInfundDesc' | 'addInfundDesc' | 'endInfundDesc'
    >[]
  }
>('/erp/table/sale/queryCustomerReconciliation')
