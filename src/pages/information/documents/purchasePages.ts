/** The detail pages of spot purchases and of their returns, one row each. */
import { DeleteScenes, DocumentStatus } from '@/api/erp/documents'
import * as purchaseOrders from '@/api/erp/purchaseOrder'
import type { PurchaseOrder } from '@/api/erp/purchaseOrder'
import * as purchaseReturns from '@/api/erp/purchaseReturn'
import type { PurchaseReturn } from '@/api/erp/purchaseReturn'
import { showPrice } from '@/mixins/commonMixins'
import type { RouteCode } from '@/queries'
import { PurchaseEditType } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'
import {
  copies,
  copy,
  deleteDraft,
  deletes,
  editDraft,
  forceChange,
  forceDelete,
  giveBack,
  goesBack,
  opens,
  replaces,
  type Action,
  type Run,
} from './actions'
import { confirmCopy, confirmSettle } from './confirmations'
import {
  amountOffRow,
  collectionsOf,
  feeRow,
  identityRows,
  paymentsOf,
  totalRows,
  withLoadFailure,
  type PageKind,
} from './pageKind'
import { settleRoutes } from './rules/settling'

const STOCK = '/pages/information/stock'
const steps: [string, string, string] = ['草稿', '已过账', '已结算']

/**
 * The whole choice for a draft, shared by both pages. Each page passes its own way to remove and
 * to edit, since the calls and the form routes differ.
 */
const draftActions = (remove: Run, edit: Run): Action[] => [
  { ...deleteDraft, confirmation: { title: '删除', subTitle: '您确认要删除该记录吗?' }, run: remove },
  { ...editDraft, run: edit },
]

/**
 * What can be done with a purchase depends on its status, which `actionsOf` reads from the loaded
 * order. The amounts are paid to the supplier, so its settlements are payments.
 */
export const spotPurchasePage: PageKind<PurchaseOrder> = {
  load: withLoadFailure(purchaseOrders.load),
  steps,
  headOf: order => [
    ...identityRows(order),
    ['供应商名称', order.supplierName],
    ['入库店仓', order.storageName],
    ['柜号', order.cntrNo],
  ],
  amountsOf: order => [
    ...totalRows(order),
    amountOffRow(order),
    feeRow(order),
    ['应付金额', showPrice(order.orderAmountPaymentDesc)],
  ],
  settlements: paymentsOf(withLoadFailure(purchaseOrders.settlements)),
  actionsOf({ id, version, purchaseOrderStatus: status }) {
    // The edit type travels in the route next to the id, so one form route serves both draft and
    // posted orders.
    const edits = (editType: RouteCode<'PurchaseEditType'>, title: string) =>
      opens(buildRoute(`${STOCK}/invoice/form`, { title, id, editType }))
    // The call is wrapped in a function so that nothing is removed while the list of actions is
    // being built. `version` goes along with the id, and the scene tells the removal of a draft
    // from that of a posted order.
    const removes = (scenes: DeleteScenes) =>
      deletes(() => purchaseOrders.remove({ id, version, scenes }), goesBack())
    // Returning here keeps drafts away from giving back, settling and copying, which are meant for
    // posted documents.
    if (status === DocumentStatus.draft)
      return draftActions(removes(DeleteScenes.draft), edits(PurchaseEditType.draft, '修改现货进货单'))
    // Built for each order that is no draft, but put into the list below just while the order is
    // posted.
    const settle: Action = {
      name: '结算',
      permission: 'erp:purchaseOrder:saveOrEditSpotGoods',
      confirmation: confirmSettle(
        '结算单据后，将新增一笔“付款单”，该付款单将关联本订单信息（供应商、待结算款项），付款单成功创建并结算全部金额后，订单状态变更为“已结算”',
      ),
      run: opens(settleRoutes.purchase(id)),
    }
    // A posted order gets five actions, a settled one four, because the spread of the empty list
    // leaves settling out. Giving back opens the return form with `pageType` 'invoice', the key
    // under which `boughtOrders` finds the loader for spot purchases.
    return [
      { ...giveBack, run: opens(buildRoute(`${STOCK}/returnPurchase/form`, { id, pageType: 'invoice' })) },
      {
        ...forceChange,
        permission: 'erp:purchaseOrder:editSpotGoods',
        run: edits(PurchaseEditType.posted, '强制修改现货进货单'),
      },
      ...(status === DocumentStatus.posted ? [settle] : []),
      {
        ...forceDelete,
        isFurther: true,
        permission: 'erp:purchaseOrder:deleteSpotGoods',
        run: removes(DeleteScenes.posted),
      },
      {
        ...copy,
        isFurther: true,
        permission: 'erp:purchaseOrder:copySpotGoodsOrder',
        confirmation: confirmCopy('现货进货单'),
        run: copies(() => purchaseOrders.copy(id), goesBack()),
      },
    ]
  },
}

/**
 * Follows the purchase page, but money flows the other way: its settlements are collections, and
 * the amount due is what the supplier refunds.
 */
export const purchaseReturnPage: PageKind<PurchaseReturn> = {
  load: withLoadFailure(purchaseReturns.load),
  steps,
  headOf: order => [
    ...identityRows(order),
    ['供应商名称', order.supplierName],
    ['入库店仓', order.storageName],
  ],
  // The fees of a return lie in `purchaseFeeInfo`, so they are handed to `feeRow` explicitly; the
  // purchase page passes the order alone.
  amountsOf: order => [
    ...totalRows(order),
    amountOffRow(order),
    feeRow(order, order.purchaseFeeInfo),
    ['应退金额', showPrice(order.orderAmountPaymentDesc)],
  ],
  settlements: collectionsOf(withLoadFailure(purchaseReturns.settlements)),
  noOpenAmountText: '¥0.00',
  // A return can be neither copied nor given back again. Settling stands last, while the return is
  // posted, and it replaces the page without a confirmation of its own.
  actionsOf({ id, version, purchaseOrderStatus: status }) {
    const edits = (editType: RouteCode<'PurchaseEditType'>, title: string) =>
      opens(buildRoute(`${STOCK}/returnPurchase/form`, { title, id, editType }))
    // As for a purchase, id, version and scene are sent together; here `goesBack` also gets 500.
    const removes = (scenes: DeleteScenes) =>
      deletes(() => purchaseReturns.remove({ id, version, scenes }), goesBack(500))
    if (status === DocumentStatus.draft)
      return draftActions(removes(DeleteScenes.draft), edits(PurchaseEditType.draft, '修改进货退货单'))
    return [
      {
        ...forceChange,
        permission: 'erp:purchaseOrder:editReturns',
        run: edits(PurchaseEditType.posted, '强制修改进货退货单'),
      },
      {
        ...forceDelete,
        permission: 'erp:purchaseOrder:deleteReturnOrder',
        run: removes(DeleteScenes.posted),
      },
      ...(status === DocumentStatus.posted
        ? [{ name: '结算', run: replaces(settleRoutes.purchaseReturn(id)) }]
        : []),
    ]
  },
}
