/** The lists of the sales documents, one row each. */
import type { SalesRow } from '@/api/erp/documents'
import * as futuresSale from '@/api/erp/futuresSale'
import type { FuturesSaleList, FuturesSaleRow } from '@/api/erp/futuresSale'
import * as salesOrder from '@/api/erp/salesOrder'
import type { SalesOrderList } from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import type { SalesReturnList } from '@/api/erp/salesReturn'
import { BusinessUserScope } from '@/api/uac/businessUsers'
import { formatNull, showPrice, showWeight } from '@/mixins/commonMixins'
import { buildRoute } from '@/shell/routes'
import { chooseCustomers } from '../choosers'
import { saleStages } from '../components/saleStages'
import {
  businessUserFilter,
  createSorts,
  futuresLines,
  orderBadge,
  orderStatuses,
  stageBadge,
  stageFilter,
  warehouseFilter,
  type DocumentKind,
  type PartyFilter,
} from './documents'

const SALE = '/pages/information/sale'
const statusFilter = { label: '单据状态', field: 'salesOrderStatus', options: orderStatuses }
const customerFilter: PartyFilter = {
  label: '客户',
  field: 'customerIds',
  isPartner: true,
  choose: chooseCustomers,
}

const cardOf = (row: SalesRow) => ({
  id: row.id,
  title: row.customerName,
  badge: orderBadge(row.salesOrderStatus),
  footValue: `￥${row.orderAmountInfundDesc || 0}`,
})

/** Orders for goods in stock. */
export const spotSales: DocumentKind<SalesRow, SalesOrderList> = {
  hint: '请输入柜号、客户',
  sorts: createSorts('应收金额'),
  timing: 'onConfirm',
  choices: [statusFilter],
  parties: [customerFilter, warehouseFilter, businessUserFilter(BusinessUserScope.spotSale)],
  load: salesOrder.list,
  isSilent: true,
  rowsOf: result => result.pageInfo.list,
  toCard: row => ({
    ...cardOf(row),
    number: formatNull(row.orderNo),
    lines: [
      [
        ['出库店仓', formatNull(row.storageName)],
        ['金额合计', showPrice(row.orderOriginAmountDesc)],
      ],
      [
        ['柜号', formatNull(row.cntrNo)],
        ['数量合计', showWeight(row.orderWeightDesc)],
      ],
      [['业务日期', formatNull(row.orderDate)]],
    ],
    footLabel: '应收金额',
  }),
  totalsOf: result => [['销售合计：', `￥${result.totalAmountDesc || 0}`]],
  viewPage: `${SALE}/invoice/view`,
  newLabel: '新增销售单',
  newRoute: `${SALE}/invoice/form`,
  newPermission: 'erp:salesOrder:saveOrEditSpotGoods',
}

const stageName = (stage: FuturesSaleRow['stageType']) =>
  stage ? saleStages.find(({ state }) => state === stage)?.label : '草稿'

/** Orders for goods that are still on their way. */
export const futuresSales: DocumentKind<FuturesSaleRow, FuturesSaleList> = {
  hint: '请输入柜号、客户',
  sorts: createSorts('订单总金额'),
  timing: 'onConfirm',
  untilConfirmed: { customerIds: null, orderBusinessUserIds: null },
  choices: [stageFilter, statusFilter],
  parties: [customerFilter, businessUserFilter(BusinessUserScope.futuresSale)],
  load: futuresSale.list,
  isSilent: true,
  rowsOf: result => result.pageInfo.list,
  toCard: row => ({
    ...cardOf(row),
    badge: stageBadge(row.stageType, stageName(row.stageType)),
    number: formatNull(row.orderNo),
    lines: futuresLines(row, row.billingStatus),
    footLabel: row.isExactAmount === 1 ? '应收金额' : '应收金额（预估）',
  }),
  totalsOf: result => [['销售合计：', `￥${result.totalAmountDesc || 0}`]],
  viewPage: `${SALE}/fetures/view`,
  newLabel: '新增期货订单',
  newRoute: buildRoute(`${SALE}/fetures/form`, { title: '新增期货销售单' }),
  newPermission: 'erp:salesOrder:editFutures',
}

/** Goods that customers have sent back. */
export const salesReturns: DocumentKind<SalesRow, SalesReturnList> = {
  hint: '请输入客户、商品名称',
  sorts: createSorts('应收金额'),
  timing: 'onConfirm',
  choices: [statusFilter],
  parties: [customerFilter, warehouseFilter, businessUserFilter(BusinessUserScope.salesReturn)],
  load: salesReturn.list,
  isSilent: true,
  rowsOf: result => result.erpPurchaseReturnVos.list,
  toCard: row => ({
    ...cardOf(row),
    lines: [
      [
        ['单据编号', formatNull(row.orderNo)],
        ['入库店仓', formatNull(row.storageName)],
      ],
      [
        ['柜号', formatNull(row.cntrNo)],
        ['金额合计', showPrice(row.orderAmountInfundDesc)],
      ],
      [
        ['业务日期', formatNull(row.orderDate)],
        ['数量合计', showWeight(row.orderWeightDesc)],
      ],
    ],
    footLabel: '应退金额',
  }),
  totalsOf: result => [['退货合计：', `￥${result.totalAmountToBeRefundedDesc || 0}`]],
  viewPage: `${SALE}/returnPurchase/view`,
  newLabel: '新增销售退货单',
  newRoute: `${SALE}/returnPurchase/form`,
  newPermission: 'erp:salesOrder:saveOrEditReturnOrder',
}
