/** The lists of the purchase documents, one row each. */
import type { PurchaseRow } from '@/api/erp/documents'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import type { FuturesPurchaseList, FuturesPurchaseRow } from '@/api/erp/futuresPurchase'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import type { PurchaseOrderList, PurchaseOrderRow } from '@/api/erp/purchaseOrder'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import type { PurchaseReturnList, PurchaseReturnRow } from '@/api/erp/purchaseReturn'
import { BusinessUserScope } from '@/api/uac/businessUsers'
import { formatNull, showPrice, showWeight } from '@/mixins/commonMixins'
import { chooseBusinessUser } from '../choosers'
import {
  businessUserFilter,
  createSorts,
  futuresLines,
  orderBadge,
  orderStatuses,
  stageBadge,
  stageFilter,
  supplierFilter,
  warehouseFilter,
  type CardLine,
  type DocumentKind,
} from './documents'

const STOCK = '/pages/information/stock'
const statusFilter = { label: '单据状态', field: 'purchaseOrderStatus', options: orderStatuses }

const cardOf = (row: PurchaseRow, warehouseLabel: string, ...besideDate: CardLine) => ({
  id: row.id,
  title: row.supplierName,
  number: formatNull(row.orderNo),
  lines: [
    [
      ['柜号', formatNull(row.cntrNo)],
      ['金额合计', showPrice(row.orderOriginAmountDesc)],
    ],
    [
      [warehouseLabel, formatNull(row.storageName)],
      ['数量合计', showWeight(row.orderWeightDesc)],
    ],
    [['业务日期', formatNull(row.orderDate)], ...besideDate],
  ] satisfies CardLine[],
})

/** Goods bought into a warehouse. */
export const spotPurchases: DocumentKind<PurchaseOrderRow, PurchaseOrderList> = {
  hint: '请输入柜号、供应商',
  sorts: createSorts('应付金额'),
  timing: 'onNextLoad',
  choices: [statusFilter],
  parties: [supplierFilter, warehouseFilter, businessUserFilter(BusinessUserScope.spotPurchase)],
  load: purchaseOrder.list,
  rowsOf: result => result.pageInfo.list,
  toCard: row => ({
    ...cardOf(row, '入库店仓', ['剩余数量', showWeight(row.remainingWeightDesc)]),
    badge: { ...orderBadge(row.purchaseOrderStatus), label: row.purchaseOrderStatusDesc },
    footLabel: '应付金额',
    footValue: `${showPrice(row.orderAmountPaymentDesc)}`,
  }),
  totalsOf: result => [
    ['进货合计:', `${showPrice(result.totalAmountDesc, 0)}`],
    ['数量合计:', `${showWeight(result.totalWeightDesc, 0)}`],
  ],
  viewPage: `${STOCK}/invoice/view`,
  newLabel: '新增进货单',
  newRoute: `${STOCK}/invoice/form`,
  newPermission: 'erp:purchaseOrder:saveOrEditSpotGoods',
}

/** Contracts for goods from abroad. */
export const futuresPurchases: DocumentKind<FuturesPurchaseRow, FuturesPurchaseList> = {
  hint: '请输入供应商、柜号',
  sorts: createSorts('应付金额'),
  noSortFlag: 0,
  timing: 'onNextLoad',
  choices: [stageFilter, statusFilter],
  parties: [supplierFilter, businessUserFilter(BusinessUserScope.futuresPurchase)],
  load: query => futuresPurchase.list({ ...query, storageId: [], orderBy: '', scenes: '' }),
  rowsOf: result => result.pageInfo.list,
  toCard: row => ({
    id: row.id,
    title: row.supplierName,
    badge: stageBadge(row.stageType, row.stageTypeDesc),
    number: formatNull(row.orderNo),
    lines: futuresLines(row, row.billingStatusDesc),
    footLabel: row.isExactAmount === 1 ? '应付金额' : '应付金额（预估）',
    footValue: `${showPrice(row.orderAmountPaymentDesc)}`,
  }),
  totalsOf: result => [
    ['进货合计:', `￥${result.totalAmountDesc || 0}`],
    ['数量合计:', `${result.totalWeightDesc || 0}kg`],
  ],
  viewPage: `${STOCK}/fetures/view`,
  newLabel: '新增期货订单',
  newRoute: `${STOCK}/fetures/form`,
  newPermission: 'erp:purchaseOrder:saveOrEditFutures',
}

/** Goods sent back to their supplier. */
export const purchaseReturns: DocumentKind<PurchaseReturnRow, PurchaseReturnList> = {
  hint: '请输入供应商',
  sorts: createSorts('应收金额', '商品数量'),
  timing: 'onNextLoad',
  choices: [{ ...statusFilter, count: 'one' }],
  parties: [
    supplierFilter,
    warehouseFilter,
    {
      ...businessUserFilter(BusinessUserScope.purchaseReturn),
      choose: () =>
        chooseBusinessUser(null, BusinessUserScope.purchaseReturn).then(user => user && [user.userId]),
    },
  ],
  load: purchaseReturn.list,
  rowsOf: result => result.erpPurchaseReturnVos.list,
  toCard: row => ({
    ...cardOf(row, '出库店仓'),
    badge: { ...orderBadge(row.purchaseOrderStatus), label: row.purchaseOrderStatusDesc },
    footLabel: '应退金额',
    footValue: `${showPrice(row.returnAmountDesc)}`,
  }),
  totalsOf: result => [
    ['退货合计:', `￥${result.totalAmountToBeRefundedDesc || 0}`],
    ['数量合计:', `${result.totalWeightDesc || 0}kg`],
  ],
  viewPage: `${STOCK}/returnPurchase/view`,
  newLabel: '新增进货退货单',
  newRoute: `${STOCK}/returnPurchase/form`,
}
