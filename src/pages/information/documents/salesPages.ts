/** The detail pages of the sales documents, one row each. */
import * as salesOrder from '@/api/erp/salesOrder'
import type { BilledCollection } from '@/api/erp/documents'
import type { SalesOrder } from '@/api/erp/salesOrder'
import { showPrice, showWeight } from '@/mixins/commonMixins'
import { buildRoute } from '@/shell/routes'
import type { PageKind } from './pageKind'
import { changeQuestion, collectQuestion, removeQuestions } from './questions'
import { spotSale } from './salesForms'

const SALE = '/pages/information/sale'

export const spotSalePage: PageKind<SalesOrder, BilledCollection> = {
  steps: [
    { value: 10, label: '草稿' },
    { value: 20, label: '过账' },
    { value: 30, label: '已结清' },
  ],
  stepOf: order => order.salesOrderStatus,
  load: salesOrder.load,
  loadSettlements: salesOrder.settlements,
  remove: salesOrder.remove,
  copy: salesOrder.copy,

  headOf: order => [
    ['创建时间', order.createdTime],
    ['单据编号', order.orderNo],
    ['客户名称', order.customerName],
    ['出库店仓', order.storageName],
    ['柜号', order.cntrNo],
  ],
  goodsTitle: '销售商品',
  orderType: 'invoice',
  amountsOf: order => [
    ['数量合计', showWeight(order.orderWeightDesc)],
    ['金额合计', showPrice(order.orderOriginAmountDesc)],
    ['整单打折', order.orderDiscountDesc],
    ['整单优惠', showPrice(order.orderAmountOffDesc)],
  ],
  dueOf: order => ['应收金额', showPrice(order.orderAmountInfundDesc)],
  settlementsTitle: '收款信息',
  settlementOf: (row, place) => [
    [`收款单${place}`, row.infundOrderNo],
    ['收款时间', row.infundTime],
    ['收款金额', showPrice(row.actualInfundAmountDesc)],
  ],

  actionsOf({ salesOrderStatus }) {
    if (salesOrderStatus === 10) return ['del', 'edit']
    const actions = ['more', 'giveBack', 'forceModification'] as const
    return salesOrderStatus === 20 ? [...actions, 'settle'] : [...actions]
  },
  furtherActions: ['forceDel', 'copy'],
  routesOf: id => ({
    edit: buildRoute(`${SALE}/invoice/form`, { editType: 4, title: '修改现货销售单草稿', id }),
    forceModification: buildRoute(`${SALE}/invoice/form`, { editType: 5, title: '强制修改现货销售单', id }),
    giveBack: buildRoute(`${SALE}/returnPurchase/form`, { isReturn: 'invoice', id }),
    settle: spotSale.settleRoute(id),
  }),
  permissions: {
    forceModification: 'erp:salesOrder:editSpot',
    forceDel: 'erp:salesOrder:deleteSpotGoods',
    copy: 'erp:salesOrder:copySpotGoodsOrder',
  },
  questions: {
    ...removeQuestions,
    copy: {
      title: '复制单据',
      subTitle: '您确认要复制单据吗？',
      desc: '复制单据后，将当前单据中客户、商品、折扣等内容生成一张未过账的草稿状态销售单。',
    },
    forceModification: changeQuestion,
    settle: collectQuestion,
  },
  listRoute: spotSale.listRoute,
}
