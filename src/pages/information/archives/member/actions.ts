/** Where the page of a customer or a supplier leads, for those who may go there. */
import { buildRoute } from '@/shell/routes'
import type { IconButtonItem } from '../../components/IconButton.vue'

const link = (
  name: string,
  icon: string,
  url: IconButtonItem['url'],
  needs?: Pick<IconButtonItem, 'permissions' | 'menuUrl'>,
): IconButtonItem => ({ name, icon, type: 'jump', url, ...needs })

const CUSTOMER_REPORT = '/pages/information/report/clientReconciliation'
const SUPPLIER_REPORT = '/pages/information/report/components/supplierAccount'

export const customerActions = (id: string, customerName?: string | null) => [
  link(
    '编辑',
    'icon-bianji3',
    buildRoute('/pages/information/archives/member/customer/form', { id, title: '编辑客户' }),
  ),
  link('对账', 'icon-duizhang', CUSTOMER_REPORT, { menuUrl: CUSTOMER_REPORT }),
  link(
    '收款',
    'icon-shoukuan',
    buildRoute('/pages/information/financial/collection/add', { customerId: id }),
    { permissions: 'erp:infund:operateFmInfund' },
  ),
  link(
    '开销售单',
    'icon-kaijinhuodan',
    buildRoute('/pages/information/sale/invoice/form', { customerId: id, customerName }),
    { permissions: 'erp:salesOrder:saveOrEditSpotGoods' },
  ),
]

export const supplierActions = (id: string, supplierName?: string | null) => [
  link(
    '编辑',
    'icon-bianji3',
    buildRoute('/pages/information/archives/member/supplier/form', { title: '编辑供应商', id }),
  ),
  link('对账', 'icon-duizhang', SUPPLIER_REPORT, { menuUrl: SUPPLIER_REPORT }),
  // The payment form reads its supplier under this name.
  link('付款', 'icon-shoukuan', buildRoute('/pages/information/financial/payment/add', { customerId: id }), {
    permissions: 'erp:payment:operateFmPayment',
  }),
  link(
    '开进货单',
    'icon-kaijinhuodan',
    buildRoute('/pages/information/stock/invoice/form', { supplierId: id, supplierName }),
    { permissions: 'erp:purchaseOrder:saveOrEditSpotGoods' },
  ),
]
