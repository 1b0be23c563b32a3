/** The forms of spot purchases and of their returns, one row each. */
import { DocumentStatus } from '@/api/erp/documents'
import * as futuresPurchases from '@/api/erp/futuresPurchase'
import * as purchaseOrders from '@/api/erp/purchaseOrder'
import type { PurchaseOrder } from '@/api/erp/purchaseOrder'
import * as purchaseReturns from '@/api/erp/purchaseReturn'
import type { PurchaseReturn } from '@/api/erp/purchaseReturn'
import { BusinessUserScope } from '@/api/uac/businessUsers'
import { demand, demandPattern, isBlank } from '@/utils/checks'
import { DrawScenes } from '@/api/erp/sourceDocuments'
import type { ShownProduct } from '../components/GoodsHead.vue'
import { deriveDrawnLine, sumLines } from '../components/lines'
import { changeRefused, confirmKeep, confirmPost, confirmSameSupplier, confirmSettle } from './confirmations'
import { startFrom, type FormKind, type SourceLoader } from './formKind'
import { withLoadFailure } from './pageKind'
import { checkContainers, demandDue, WRONG_DISCOUNT } from './rules/checks'
import { renewDraws } from './renewDraws'
import { derivePurchaseLine, sumPurchaseLines } from './rules/purchaseLines'
import { openReturnLines, returnPurchase, returnSpotPurchase } from './rules/returns'
import { settleRoutes } from './rules/settling'

const STOCK = '/pages/information/stock'

/**
 * Both forms show this text when a new document or a draft is posted.
 */
const post = confirmPost(
  '单据过账后，将在列表生成—条“已过账”的单据记录，“已过账”单据视为未结算，需手动生成收付款凭证为单据标记结算',
)
/**
 * The voucher's name goes in three times: '付款单' for a purchase, which is paid, and '收款单' for a
 * return, where money comes in.
 */
const settleBy = (money: string) =>
  confirmSettle(
    `结算单据后，将新增—笔“${money}”，该${money}将关联本订单信息(供应商、待结算款项)，${money}成功创建并结算全部金额后，订单状态变更为“已结算”`,
  )

/** What both have in common. */
const purchases = {
  create: () => ({ supplierId: null, supplierName: null, storageId: null, storageName: null }),
  dueField: 'orderAmountPayment',
} as const

/**
 * Kept apart from `fieldChecks` because it has to run before the check of the amount due. An order
 * without lines also comes to 0, and the user should hear that goods are missing, not that the
 * amount is wrong.
 */
const demandLines = demand('goodsInfo', '请选择商品')
const fieldChecks = [
  demand('supplierName', '请输入供应商'),
  demand('storageId', '请选择店仓'),
  demand('orderBusinessUserId', '请选择业务员'),
  // Unlike in a sale, 0 may be typed.
  demandPattern('orderDiscount', /^(0|1|0\.\d{0,2})$/, WRONG_DISCOUNT),
]

export const spotPurchase: FormKind<PurchaseOrder> = {
  ...purchases,
  // A supplier handed in is taken over when both id and name are present. With just one of them,
  // the spread adds nothing and both stay null, so the form can't start with half a supplier.
  create: ({ supplierId, supplierName }) => ({
    ...purchases.create(),
    ...(supplierId && supplierName && { supplierId, supplierName }),
  }),
  load: withLoadFailure(purchaseOrders.load),
  save: purchaseOrders.save,
  permission: 'erp:purchaseOrder:saveOrEditSpotGoods',
  changePermission: 'erp:purchaseOrder:editSpotGoods',
  checks: [demandLines, demandDue('应付金额必须大于0'), ...fieldChecks, checkContainers],
  // A price may come later; but once some of the goods are sold, a forgotten one can't be added any more.
  async confirmLines({ goodsInfo }, confirm) {
    // `isBlank` and not a plain falsy test, because goods may be free: a price of 0 is an entry
    // and raises no question.
    const blank: ShownProduct[] = goodsInfo.filter(
      line => isBlank(line.purchaseWeight) || isBlank(line.purchaseUnitAmount),
    )
    // Nothing to ask about, so saving may go on without a dialog.
    if (!blank.length) return true
    // A line shows its goods name, else its combination name, else the general word. Names are not
    // merged: two lines of the same goods are named twice.
    const names = blank.slice(0, 3).map(line => line.goodsName || line.packageName || '商品')
    // The count appears from four blank lines on. With four, three names are followed by 等4种商品;
    // with three or fewer, the names already say it all.
    const others = blank.length > names.length ? `等${blank.length}种商品` : ''
    const desc = `${names.join('、')}${others}没有填写数量或单价，将按￥0入账。是否继续？`
    return Boolean(await confirm({ title: '商品未填写完整', desc }))
  },
  derive: ({ goodsInfo }) => goodsInfo.forEach(line => derivePurchaseLine(line, 'yuan')),
  totalsOf: sumPurchaseLines,
  amounts: 'purchaseOrder',
  confirmations: {
    save: { new: post, draft: post },
    // A posted purchase is asked about its unsaved change; in the other modes the user is offered
    // to keep a draft.
    leave: mode => (mode === 'posted' ? confirmKeep.asChange : confirmKeep.asDraft),
    sameName: confirmSameSupplier,
    refused: changeRefused,
  },
  settle: { confirmation: settleBy('付款单'), routeOf: settleRoutes.purchase, savedText: '' },
  words: {
    post: '过账',
    saved: '保存成功',
    due: '应付金额',
    dueInBar: '应付:',
    discountHint: '请输入（0.7表示所有商品7折进货）',
    amountOff: '整单优惠￥',
  },
  memoLength: 200,
  businessUsers: BusinessUserScope.spotPurchase,
  listRoute: `${STOCK}/invoice/index`,
}

/**
 * Maps the `pageType` of the route to the loader that turns a bought order into a new return. The
 * keys must match the route's values letter by letter; the detail page of a spot purchase sends
 * 'invoice'. A `pageType` without an entry yields undefined.
 */
const boughtOrders: Record<string, SourceLoader<PurchaseReturn>> = {
  invoice: startFrom(purchaseOrders.load, returnSpotPurchase),
  fetures: startFrom(futuresPurchases.load, returnPurchase),
}

export const purchaseReturn: FormKind<PurchaseReturn> = {
  ...purchases,
  load: withLoadFailure(purchaseReturns.load),
  // The saved record keeps its fees in `purchaseFeeInfo`, while the form works on `feeInfo`; null
  // becomes an empty list. The flag for the lines decides whether the return's own draw is added
  // to what is left: with 100 left and 30 drawn, a posted return opens with 130, a draft with 100.
  open: saved => ({
    // A draft has drawn nothing yet.
    goodsInfo: openReturnLines(saved.goodsInfo, saved.purchaseOrderStatus !== DocumentStatus.draft),
    feeInfo: saved.purchaseFeeInfo ?? [],
  }),
  source: { loaderOf: ({ pageType = '' }) => boughtOrders[pageType], isUnsaved: false },
  save: purchaseReturns.save,
  changePermission: 'erp:purchaseOrder:editReturns',
  checks: [demandLines, demandDue('应退金额必须大于0'), ...fieldChecks],
  // `forEach` also passes the index and the array, so a further parameter of `deriveDrawnLine`
  // would receive the index.
  derive: ({ goodsInfo }) => goodsInfo.forEach(deriveDrawnLine),
  renew: renewDraws(DrawScenes.purchaseReturn),
  totalsOf: sumLines,
  amounts: 'purchaseReturn',
  confirmations: {
    save: { new: post, draft: post, posted: { title: '保存', subTitle: '您确认要保存单据吗？' } },
    // A posted return has no question here, unlike a posted purchase, which uses
    // `confirmKeep.asChange`.
    leave: mode => (mode === 'posted' ? undefined : confirmKeep.asDraft),
    sameName: confirmSameSupplier,
    refused: { title: changeRefused.title },
  },
  settle: { confirmation: settleBy('收款单'), routeOf: settleRoutes.purchaseReturn },
  words: {
    post: '过账',
    saved: '操作成功',
    due: '应退金额',
    dueInBar: '应退:',
    discountHint: '请输入（0.7表示所有商品7折退货）',
    amountOff: '整单优惠￥',
  },
  businessUsers: BusinessUserScope.purchaseReturn,
  listRoute: `${STOCK}/returnPurchase/index`,
}
