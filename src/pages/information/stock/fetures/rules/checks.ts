/** What must hold before a contract, or a supplement to it, is saved. The first fault is the one that the user reads. */
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import { demand, demandPattern, findFault, type Check } from '@/utils/checks'
import { isGreater } from '@/utils/decimal'
import { checkContainers, demandDue } from '../../../documents/rules/checks'
import { AMOUNT } from '../../../lists/ranges'

/** Not even a draft is kept without. */
export const demandLines = demand('goodsInfo', '请选择商品')

const demandPrices: Check<FuturesPurchase> = ({ goodsInfo }) =>
  goodsInfo.every(line => isGreater(line.purchaseWeight, 0) && isGreater(line.foreignCurrencyUnitPrice, 0))
    ? undefined
    : '商品必须填写进货数量和进货单价'

export const contractChecks: Check<FuturesPurchase>[] = [
  demand('supplierName', '请输入供应商'),
  demand('country', '请选择期货来源'),
  demand('orderBusinessUserId', '请选择业务员'),
  contract => checkContainers(contract) && '柜号格式为4位字母加7位为数字',
  demandPrices,
  ({ isExactAmount, currentRate }) => !isExactAmount && !isGreater(currentRate, 0) && '请输入实时汇率',
  demandDue('应付金额不能小于等于0'),
  demandLines,
]

/** What an exact payable is the sum of, besides the fee. */
export const exactAmounts = [
  ['depositAmount', '订单定金'],
  ['finalPaymentAmount', '订单尾款'],
  ['tax', '税款'],
] as const

const exactChecks: Check<FuturesPurchase>[] = [
  ...exactAmounts.flatMap(([field, name]) => [
    demand(field, `请输入${name}`),
    demandPattern(field, AMOUNT, `"${name}"请输入整数位不大于9位，小数位不大于3位的数`),
  ]),
  ({ paidAmount, orderAmountPayment }) =>
    isGreater(paidAmount, orderAmountPayment) && `应付金额不能小于已付金额 ${paidAmount}`,
]

export const supplementChecks: Check<FuturesPurchase>[] = [
  contract => (contract.isExactAmount ? findFault(exactChecks, contract) : undefined),
  demandPrices,
]
