/** The detail pages of the sales documents, one row each. */
import { DeleteScenes, DocumentStatus, type DiscountAndFees } from '@/api/erp/documents'
import { Stage } from '@/api/erp/futures'
import * as futuresSales from '@/api/erp/futuresSale'
import type { FuturesSale } from '@/api/erp/futuresSale'
import * as salesOrders from '@/api/erp/salesOrder'
import type { SalesOrder } from '@/api/erp/salesOrder'
import * as salesReturns from '@/api/erp/salesReturn'
import type { SalesReturn } from '@/api/erp/salesReturn'
import type { RecordKey } from '@/api/erp/shared'
import type { Permission } from '@/api/uac/rights'
import { showPrice } from '@/mixins/commonMixins'
import type { Route } from '@/pages'
import { SalesEditType } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'
import { isEqual } from '@/utils/decimal'
import {
  copies,
  copy,
  deleteDraft,
  deletes,
  forceChange,
  forceDelete,
  giveBack,
  leavesFor,
  opens,
  replaces,
  type Action,
} from './actions'
import { COLLECTS, confirmCopy, confirmSettle } from './confirmations'
import {
  amountOffRow,
  collectionsOf,
  feeRow,
  identityRows,
  paymentsOf,
  totalRows,
  type PageKind,
  type Row,
} from './pageKind'
import { contractRoute } from '../components/purchaseAccess'
import { settleRoutes } from './rules/settling'

const SALE = '/pages/information/sale'
const IN_THE_WAY =
  '当前单据存在与其他单据的关联关系，（如删除则会导致商品成本价计算不准、商品物流钱流来源丢失等问题），须删除其他关联单据后，方可执行删除操作。'

const salesFeeRow = (order: DiscountAndFees) =>
  isEqual(order.totalFee, 0) ? feeRow(order, []) : feeRow(order)

/** What the actions of all three are made of. */
function actionsFor(
  { id, version }: RecordKey,
  folder: 'invoice' | 'fetures' | 'returnPurchase',
  remove: typeof salesOrders.remove,
) {
  const list: Route = `${SALE}/${folder}/index`
  const edits = (editType: (typeof SalesEditType)['draft' | 'posted'], title?: string) =>
    opens(buildRoute(`${SALE}/${folder}/form`, { editType, title, id }))
  const removes = (scenes: DeleteScenes) =>
    deletes(() => remove({ id, version, scenes }), leavesFor(list), IN_THE_WAY)
  return {
    list,
    draft: (title?: string): Action[] => [
      {
        ...deleteDraft,
        confirmation: { title: '删除草稿', desc: '您确认要删除草稿吗？' },
        run: removes(DeleteScenes.draft),
      },
      { name: '修改', icon: 'icon-bianji3', run: edits(SalesEditType.draft, title) },
    ],
    remove: (permission: Permission): Action => ({
      ...forceDelete,
      permission,
      run: removes(DeleteScenes.posted),
    }),
    change: (permission: Permission, title: string): Action => ({
      ...forceChange,
      permission,
      run: edits(SalesEditType.posted, title),
    }),
  }
}

const takeBack = (isReturn: 'invoice' | 'fetures', id: string): Action => ({
  ...giveBack,
  run: opens(buildRoute(`${SALE}/returnPurchase/form`, { isReturn, id })),
})

export const spotSalePage: PageKind<SalesOrder> = {
  load: salesOrders.load,
  steps: ['草稿', '过账', '已结清'],
  headOf: order => [
    ...identityRows(order),
    ['客户名称', order.customerName],
    ['出库店仓', order.storageName],
    ['柜号', order.cntrNo],
  ],
  amountsOf: order => [
    ...totalRows(order),
    amountOffRow(order),
    salesFeeRow(order),
    ['应收金额', showPrice(order.orderAmountInfundDesc)],
  ],
  settlements: collectionsOf(salesOrders.settlements),
  noFilesText: '共0个',
  actionsOf(order) {
    const { id, salesOrderStatus: status } = order
    const { list, draft, remove, change } = actionsFor(order, 'invoice', salesOrders.remove)
    if (status === DocumentStatus.draft) return draft('修改现货销售单草稿')
    const settle = {
      name: '结算',
      confirmation: confirmSettle(COLLECTS),
      run: replaces(settleRoutes.spotSale(id)),
    }
    return [
      takeBack('invoice', id),
      change('erp:salesOrder:editSpot', '强制修改现货销售单'),
      ...(status === DocumentStatus.posted ? [settle] : []),
      { ...remove('erp:salesOrder:deleteSpotGoods'), isFurther: true },
      {
        ...copy,
        isFurther: true,
        permission: 'erp:salesOrder:copySpotGoodsOrder',
        confirmation: confirmCopy('销售单'),
        run: copies(() => salesOrders.copy(id), opens(list)),
      },
    ]
  },
}

/** Not the gateway's: what `StateBox` shows a draft by. */
const DRAFT_STAGE = 1

/** The order's stage; 0 for a posted one that has none. */
export const stageOf = (order: FuturesSale) =>
  Number(order.stageType) || (order.salesOrderStatus === DocumentStatus.draft ? DRAFT_STAGE : 0)

/** One row for each contract. It leads those there who may see purchases. */
export function contractRows({ purchaseOrderId, purchaseOrderNo }: FuturesSale): Row[] {
  const ids = purchaseOrderId?.split(',') ?? []
  return (purchaseOrderNo ?? '')
    .split(',')
    .map((number, index) => ['关联期货采购单', number, contractRoute(ids[index])])
}

export const futuresSalePage: PageKind<FuturesSale> = {
  load: futuresSales.load,
  headOf: order => [
    ...identityRows(order),
    ['客户名称', order.customerName],
    ...contractRows(order),
    ['柜号', order.cntrNo],
    ['生产日期', order.produceDate],
  ],
  amountsOf: order => [
    ...totalRows(order),
    amountOffRow(order),
    salesFeeRow(order),
    ['应收金额（预估）', showPrice(order.orderAmountInfundDesc)],
  ],
  settlements: collectionsOf(futuresSales.settlements),
  actionsOf(order) {
    const { draft, remove, change } = actionsFor(order, 'fetures', futuresSales.remove)
    const stage = stageOf(order)
    if (stage === DRAFT_STAGE) return draft('编辑期货销售单')
    const forced = [
      remove('erp:salesOrder:deleteFuturesOrder'),
      change('erp:salesOrder:saveOrEditFutures', '强制修改期货销售单'),
    ]
    const byStage: Record<number, Action[]> = {
      [Stage.cleared]: forced,
      [Stage.stored]: [
        takeBack('fetures', order.id),
        ...forced.map(action => ({ ...action, isFurther: true })),
      ],
    }
    const settle = {
      name: '结算',
      confirmation: { title: '您确认要结算单据吗？', desc: COLLECTS },
      run: opens(settleRoutes.futuresSale(order.id)),
    }
    return [
      ...(byStage[stage] ?? [
        ...forced,
        {
          name: '补充修改',
          icon: 'icon-bianji3',
          run: opens(
            buildRoute(`${SALE}/fetures/form`, {
              editType: SalesEditType.supplement,
              title: '补充修改',
              id: order.id,
            }),
          ),
        },
      ]),
      ...(order.salesOrderStatus === DocumentStatus.settled ? [] : [settle]),
    ]
  },
}

export const salesReturnPage: PageKind<SalesReturn> = {
  load: salesReturns.load,
  steps: ['草稿', '已过账', '已结清'],
  headOf: order => [
    ...identityRows(order),
    ['客户名称', order.customerName],
    ['入库店仓', order.storageName],
    ['柜号', order.cntrNo],
  ],
  amountsOf: order => [
    ...totalRows(order),
    salesFeeRow(order),
    ['应退金额', showPrice(order.orderAmountInfundDesc)],
  ],
  settlements: paymentsOf(salesReturns.settlements),
  noFilesText: '共0个',
  actionsOf(order) {
    const { draft, remove, change } = actionsFor(order, 'returnPurchase', salesReturns.remove)
    if (order.salesOrderStatus === DocumentStatus.draft) return draft()
    const settle = {
      name: '结算',
      confirmation: confirmSettle(),
      run: opens(settleRoutes.salesReturn(order.id)),
    }
    return [
      remove('erp:salesOrder:deleteReturnOrder'),
      change('erp:salesOrder:editReturnOrder', '强制修改销售退货单'),
      ...(order.salesOrderStatus === DocumentStatus.posted ? [settle] : []),
    ]
  },
}
