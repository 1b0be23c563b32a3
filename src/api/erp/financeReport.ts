/** The financial statements. */
import { get, postRead } from '../endpoint'
import type { DayRange, Grouping, Sorted, Texts } from './reportQueries'

/** Income or assets; expenses or liabilities. */
export const Side = { incoming: 1, outgoing: 2 } as const
export type Side = (typeof Side)[keyof typeof Side]

/** By `sourceType`: the first four are income, the others expenses. */
export const entryKindNames: Record<number, string> = {
  1: '销售收入',
  2: '库存报溢',
  3: '采购退款',
  4: '付款优惠',
  5: '采购支出',
  6: '库存报亏',
  7: '销售退款',
  8: '收款优惠',
}

export interface ConditionEntry extends Texts<'amountDesc' | 'rateDesc' | 'orderNumDesc'> {
  sourceType: number
  /** Its share of the side, from 0 to 100. */
  rate?: number
}

type SideTotals = Texts<'infundAmountTotalDesc' | 'paymentAmountTotalDesc'>

export const condition = postRead<
  [DayRange],
  SideTotals & {
    profitAmountTotalDesc?: string
    infundAmountTotal?: number
    paymentAmountTotal?: number
    infundVos: ConditionEntry[]
    paymentVos: ConditionEntry[]
  }
>('/erp/table/finance/queryBusinessCondition')

/** The documents behind one entry, in groups. */
export const conditionDocuments = postRead<
  [DayRange & { dataType: number }],
  { orderVos: Texts<'orderCategoryDesc' | 'orderNo' | 'orderDate' | 'orderAmountDesc'>[] }[]
>('/erp/table/finance/queryFinanceBusinessConditionDetail')

export const balanceSheet = postRead<
  [{ balanceType: Side; endDate: string }],
  Texts<'balanceAmountTotalDesc' | 'streamAmountDesc' | 'amountDesc'> & {
    financeBalanceVos: Texts<'accountName' | 'endAmountDesc'>[]
  }
>('/erp/table/finance/queryFinanceBalance')

export const profit = postRead<
  [DayRange & { sourceType: Grouping }],
  Texts<'actualSaleAmountTotalDesc' | 'actualPurchaseAmountTotalDesc' | 'profitAmountTotalDesc'> & {
    goodsVos: (Texts<'goodsCategoryDesc' | 'goodsName' | 'countryDesc' | 'plantNo' | 'standard'> &
      Texts<'profitRateDesc' | 'actualSaleAmountDesc' | 'actualPurchaseAmountDesc' | 'profitAmountDesc'>)[]
    chartVos: { goodsName: string; amount: number }[]
  }
>('/erp/table/finance/queryFinanceProfitAnalyse')

export const accountBalances = get<
  [],
  {
    bankBalanceAmountDesc?: string
    accountVos: { accountId: string; accountName: string; amountDesc?: string }[]
  }
>('/erp/table/finance/queryFinanceBankBalance')

export interface AccountMove extends Texts<
  'orderDate' | 'orderCategoryDesc' | 'amountDesc' | 'orderNo' | 'customer' | 'businessUserName'
> {
  orderCategory?: Side
  isCustomer?: boolean
}

export interface AccountDay extends Texts<
  'date' | 'bankBalanceAmountDesc' | 'incomeAmountDesc' | 'expendAmountDesc'
> {
  logDetailVos: AccountMove[]
}

export const accountDays = get<
  [accountId: string],
  Texts<
    'bankBalanceAmountTotalDesc' | 'initAmountDesc' | 'incomeAmountTotalDesc' | 'expendAmountTotalDesc'
  > & {
    logVos: AccountDay[]
  }
>('/erp/table/finance/getFinanceBankBalanceDetailByAccountId/:accountId')

export interface CashQuery extends DayRange, Sorted {
  financeType: Side
  accountIds: string[]
  businessUserIds: string[]
  /** Customers with `userType` 1, suppliers with 2. */
  userIds: string[]
  userType: 1 | 2 | null
}

export const cashFlow = postRead<
  [CashQuery],
  SideTotals & {
    /** The rows of the side that was asked for, also of the expenses. */
    infundVos: Texts<'operateDate' | 'orderCategoryDesc' | 'orderNo' | 'businessUserName' | 'amountDesc'>[]
  }
>('/erp/table/finance/queryFinanceBankIncomeAndExpenses')
