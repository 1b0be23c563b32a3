/** The forms of the sales documents, one row each. */
import type { DrawnLine } from '@/api/erp/documents'
import * as futuresSales from '@/api/erp/futuresSale'
import type { FuturesSale } from '@/api/erp/futuresSale'
import * as salesOrders from '@/api/erp/salesOrder'
import * as salesReturns from '@/api/erp/salesReturn'
import type { SalesReturn } from '@/api/erp/salesReturn'
import { BusinessUserScope } from '@/api/uac/businessUsers'
import { DrawScenes } from '@/api/erp/sourceDocuments'
import { demand } from '@/utils/checks'
import { deriveAmount, deriveDrawnLine, openLines, sumLines } from '../components/lines'
import {
  changeRefused,
  COLLECTS,
  confirmChange,
  confirmDraft,
  confirmPost,
  confirmSettle,
} from './confirmations'
import { startFrom, type FormKind, type FormQuery, type SourceLoader, type TradeDocument } from './formKind'
import { renewDraws, renewRests } from './renewDraws'
import { checkContainers, checkDiscount, demandAmounts } from './rules/checks'
import { isPosted } from './rules/modes'
import { openReturnLines, returnSale } from './rules/returns'
import { settleRoutes } from './rules/settling'
import { followSources, type SpotSale } from '../sale/invoice/formRules'

const SALE = '/pages/information/sale'

const post = confirmPost(
  '单据过账后，将在列表生成一条“已过账”的单据记录，“已过账“单据视为未结算，需手动生成收付款凭证为单据标记结算。',
)
const sameName = {
  title: '客户列表中存在重名客户',
  desc: '客户列表中存在与该客户名称相同的客户，可能会导致报表、报盘表、单据详情等页面显示信息重复，是否确认新增客户？',
}

/** What all of them have in common. */
const sales = {
  derive: ({ goodsInfo }: { goodsInfo: DrawnLine[] }) => goodsInfo.forEach(deriveDrawnLine),
  totalsOf: sumLines,
  amounts: 'salesOrder',
  dueField: 'orderAmountInfund',
  confirmations: {
    save: { new: post, draft: post, posted: confirmChange },
    leave: mode => (isPosted(mode) ? undefined : confirmDraft),
    refused: changeRefused,
  },
  words: {
    post: '过账',
    saved: '提交成功',
    due: '应收金额',
    dueInBar: '应收：',
    discountHint: '请输入（0.7表示所有商品7折销售）',
    amountOff: '整单优惠',
  },
  memoLength: 200,
} satisfies Partial<FormKind<Omit<TradeDocument, 'goodsInfo'> & { goodsInfo: DrawnLine[] }>>

const readCustomer = ({ customerId, customerName }: FormQuery) =>
  customerId && customerName ? { customerId, customerName } : { customerId: null, customerName: null }

const noWarehouse = { storageId: null, storageName: null }
const demandUser = demand('orderBusinessUserId', '请选择业务员')
const demandSold = demandAmounts('销售数量或销售单价未填写或为0')

export const spotSale: FormKind<SpotSale> = {
  ...sales,
  create: query => ({ ...readCustomer(query), ...noWarehouse }),
  load: salesOrders.load,
  open: order => ({ goodsInfo: openLines(order.goodsInfo), sourceContainers: undefined }),
  derive(order) {
    sales.derive(order)
    followSources(order)
  },
  renew: renewDraws(DrawScenes.spotSale),
  save: ({ sourceContainers: _, ...order }) => salesOrders.save(order),
  changePermission: 'erp:salesOrder:editSpot',
  checks: [
    demand('customerName', '请添加客户'),
    demand('storageId', '请选择店仓'),
    demandUser,
    demandSold,
    checkContainers,
    checkDiscount,
  ],
  confirmations: { ...sales.confirmations, sameName },
  settle: { confirmation: confirmSettle(COLLECTS), routeOf: settleRoutes.spotSale },
  businessUsers: BusinessUserScope.spotSale,
  listRoute: `${SALE}/invoice/index`,
}

export const futuresSale: FormKind<FuturesSale> = {
  ...sales,
  create: query => ({ ...readCustomer(query), purchaseOrderId: null, purchaseOrderNo: null, cabinetNo: '' }),
  load: futuresSales.load,
  open: order => ({ cabinetNo: order.cntrNo }),
  derive: ({ goodsInfo }) => goodsInfo.forEach(deriveAmount),
  renew: renewRests,
  save: order => futuresSales.save({ ...order, cntrNo: order.cabinetNo }),
  changePermission: 'erp:salesOrder:saveOrEditFutures',
  checks: [
    demand('customerName', '请添加客户'),
    demand('purchaseOrderId', '请关联期货采购单'),
    demandUser,
    demandSold,
    ({ cabinetNo }) => checkContainers({ cntrNo: cabinetNo }),
    checkDiscount,
  ],
  confirmations: { ...sales.confirmations, save: { posted: confirmChange }, sameName },
  words: { ...sales.words, post: '创建期货销售单', due: '应收金额（预估）', noTotal: '自动填充' },
  businessUsers: BusinessUserScope.futuresSale,
  listRoute: `${SALE}/fetures/index`,
}

const renewReturn = renewDraws(DrawScenes.salesReturn)

/** An order names all that was sold. Some of it may have come back before: its row says what is left. */
const withRests =
  (load: SourceLoader<SalesReturn>): SourceLoader<SalesReturn> =>
  async id => {
    const { result, ...answer } = await load(id)
    const { goodsInfo = [] } = result ?? {}
    return { ...answer, result: result && { ...result, ...(await renewReturn({ ...result, goodsInfo })) } }
  }

const soldOrders: Record<string, SourceLoader<SalesReturn>> = {
  invoice: withRests(startFrom(salesOrders.load, returnSale)),
  fetures: withRests(startFrom(futuresSales.load, returnSale)),
}

export const salesReturn: FormKind<SalesReturn> = {
  ...sales,
  create: () => ({ customerId: null, customerName: null, ...noWarehouse }),
  load: salesReturns.load,
  open: saved => ({ goodsInfo: openReturnLines(saved.goodsInfo) }),
  source: {
    loaderOf: ({ isReturn = '' }) => soldOrders[isReturn],
    isUnsaved: true,
    exit: `${SALE}/returnPurchase/index`,
  },
  renew: renewReturn,
  save: salesReturns.save,
  changePermission: 'erp:salesOrder:editReturnOrder',
  checks: [
    demand('customerId', '请选择客户'),
    demand('storageId', '请选择店仓'),
    demandUser,
    demandAmounts('退货数量或退货单价未填写或为0'),
    checkDiscount,
  ],
  amounts: 'salesReturn',
  settle: { confirmation: confirmSettle(), routeOf: settleRoutes.salesReturn },
  words: {
    ...sales.words,
    due: '应退金额',
    dueInBar: '应退：',
    discountHint: '请输入（0.7表示所有商品7折退货）',
  },
  businessUsers: BusinessUserScope.salesReturn,
  listRoute: `${SALE}/returnPurchase/index`,
}
