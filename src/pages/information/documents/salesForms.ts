/** The forms of the sales documents, one row each. */
import * as salesOrder from '@/api/erp/salesOrder'
import type { SalesOrder } from '@/api/erp/salesOrder'
import { buildRoute } from '@/shell/routes'
import { demand } from '@/utils/checks'
import type { FormKind } from './formKind'
import { salesQuestions } from './questions'
import { checkContainers, checkDiscount, demandAmounts } from './rules/checks'
import { openLines } from '../components/lines'

const SALE = '/pages/information/sale'

/** What all of them have in common. */
const sales = {
  modes: { 4: 'draft', 5: 'posted' },
  questions: salesQuestions,
  isDraft: ({ salesOrderStatus }: SalesOrder) => salesOrderStatus === 10,
  /** A document with a number is in the books, or in the list of drafts. */
  asksToLeave: ({ orderNo }: SalesOrder) => !orderNo,
  dueField: 'orderAmountInfund',
} satisfies Partial<FormKind<SalesOrder>>

export const spotSale: FormKind<SalesOrder> = {
  ...sales,
  create: ({ customerId, customerName }) => ({
    ...(customerId && customerName ? { customerId, customerName } : { customerId: null, customerName: null }),
    storageId: null,
    storageName: null,
    goodsInfo: [],
    cntrNo: '',
  }),
  load: salesOrder.load,
  open: order => ({
    ...order,
    goodsInfo: openLines(order.goodsInfo),
    totalCost: order.totalFee,
    feeInfo: order.feeDetailInfo ?? [],
  }),
  save: salesOrder.save,
  checks: [
    demand('customerName', '请添加客户'),
    demand('storageId', '请选择店仓'),
    demand('orderBusinessUserId', '请选择业务员'),
    demandAmounts('销售数量或销售单价未填写或为0'),
    checkContainers,
    checkDiscount,
  ],
  amounts: 'salesOrder',
  words: {
    saved: '提交成功',
    due: '应收金额',
    dueInBar: '应收：',
    discountHint: '请输入（0.7表示所有商品7折销售）',
  },
  businessUsers: 4,
  listRoute: `${SALE}/invoice/index`,
  settleRoute: invoiceId =>
    buildRoute('/pages/information/financial/collection/add', {
      invoiceId,
      customerType: 1,
      isSales: 1,
      jumpType: 3,
    }),
}
