import * as salesOrder from '@/api/erp/salesOrder'
import type { SalesRow } from '@/api/erp/documents'
import type { SalesOrderList } from '@/api/erp/salesOrder'
import { formatNull, showPrice, showWeight } from '@/mixins/commonMixins'
import { chooseBusinessUsers, chooseCustomers, chooseWarehouses } from '../choosers'
import { createSorts, orderBadge, orderStatuses, type DocumentKind } from './documents'

/** Orders for goods in stock. */
export const spotSales: DocumentKind<SalesRow, SalesOrderList> = {
  hint: '请输入柜号、客户',
  sorts: createSorts('应收金额'),
  dateFields: ['businessDateStart', 'businessDateEnd'],
  choices: [{ label: '单据状态', field: 'salesOrderStatus', options: orderStatuses }],
  parties: [
    { label: '客户', field: 'customerIds', choose: chooseCustomers },
    { label: '店仓', field: 'storageIds', choose: chooseWarehouses },
    { label: '业务员', field: 'orderBusinessUserIds', choose: ids => chooseBusinessUsers(ids, 4) },
  ],
  load: salesOrder.list,
  rowsOf: result => result.pageInfo?.list,
  toCard: row => ({
    id: row.id,
    title: row.customerName,
    badge: orderBadge(row.salesOrderStatus),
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
    footValue: `￥${row.orderAmountInfundDesc || 0}`,
  }),
  totalsOf: ({ totalAmountDesc = '' }) => [['销售合计：', `￥${totalAmountDesc}`]],
  viewPage: '/pages/information/sale/invoice/view',
  newLabel: '新增销售单',
  newRoute: '/pages/information/sale/invoice/form',
  newPermission: 'erp:salesOrder:saveOrEditSpotGoods',
}
