import * as salesOrder from '@/api/erp/salesOrder'
import type { SalesOrderList, SalesOrderRow } from '@/api/erp/salesOrder'
import { formatNull, showPrice, showWeight } from '@/mixins/commonMixins'
import { buildRoute } from '@/shell/routes'
import { chooseBusinessUsers, chooseCustomers, chooseWarehouses } from '../choosers'
import { createSorts, type DocumentKind } from './documents'

/** Orders for goods in stock. */
export const spotSales: DocumentKind<SalesOrderRow, SalesOrderList> = {
  hint: '请输入柜号、客户',
  sorts: createSorts('应收金额'),
  statuses: [
    { value: 10, label: '草稿' },
    { value: 20, label: '已过账' },
    { value: 30, label: '已结算' },
  ],
  statusField: 'salesOrderStatus',
  dateFields: ['businessDateStart', 'businessDateEnd'],
  parties: [
    { label: '客户', field: 'customerIds', choose: chooseCustomers },
    { label: '店仓', field: 'storageIds', choose: chooseWarehouses },
    { label: '业务员', field: 'orderBusinessUserIds', choose: ids => chooseBusinessUsers(ids, 4) },
  ],
  load: salesOrder.list,
  rowsOf: result => result.pageInfo?.list,
  totalOf: result => result.totalAmountDesc ?? '',
  totalLabel: '销售合计：',
  toCard: row => ({
    title: row.customerName,
    status: row.salesOrderStatus,
    number: formatNull(row.orderNo),
    lines: [
      [
        ['出库店仓', formatNull(row.storageName)],
        ['金额合计', String(showPrice(row.orderOriginAmountDesc))],
      ],
      [
        ['柜号', formatNull(row.cntrNo) ?? '-'],
        ['数量合计', String(showWeight(row.orderWeightDesc))],
      ],
      [['业务日期', formatNull(row.orderDate)]],
    ],
    footLabel: '应收金额',
    footValue: `￥${row.orderAmountInfundDesc || 0}`,
  }),
  viewRoute: ({ id }) => buildRoute('/pages/information/sale/invoice/view', { id }),
  newLabel: '新增销售单',
  newRoute: '/pages/information/sale/invoice/form',
  newPermission: 'erp:salesOrder:saveOrEditSpotGoods',
}
