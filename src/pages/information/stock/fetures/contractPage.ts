/** The detail page of a futures purchase: what it shows, and what each stage allows. */
import { DeleteScenes, DocumentStatus } from '@/api/erp/documents'
import * as futuresPurchases from '@/api/erp/futuresPurchase'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import * as purchaseOrders from '@/api/erp/purchaseOrder'
import { showPrice, showWeight } from '@/mixins/commonMixins'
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
} from '../../documents/actions'
import { confirmCopy } from '../../documents/confirmations'
import {
  identityRows,
  paymentsOf,
  withLoadFailure,
  type AmountRow,
  type PageKind,
} from '../../documents/pageKind'
import { settleRoutes } from '../../documents/rules/settling'
import { exactAmounts } from './rules/checks'
import { isStored } from './rules/stages'

const STOCK = '/pages/information/stock'

const showFlag = (flag: 0 | 1) => (flag === 1 ? '是' : '否')
const showPercent = (rate?: string) => rate && `${rate}%`

const estimateRows = (contract: FuturesPurchase): AmountRow[] => [
  ['实时汇率', contract.currentRateDesc],
  ['关税税率', showPercent(contract.tariffRateDesc)],
  ['增值税率', showPercent(contract.vatRateDesc)],
  ['预估杂费', showPrice(contract.otherFeeAmountDesc)],
  ['预估应付金额', showPrice(contract.orderAmountPaymentDesc)],
]

const exactRows = (contract: FuturesPurchase): AmountRow[] => [
  ['杂费', showPrice(contract.otherFeeAmountDesc)],
  ...exactAmounts.map(([field, name]): AmountRow => [name, showPrice(contract[`${field}Desc`])]),
  ['应付金额', showPrice(contract.orderAmountPaymentDesc)],
]

function actionsOf(contract: FuturesPurchase & { id: string }): Action[] {
  const { id, version, isNeedJr } = contract
  const edits = (editType: RouteCode<'PurchaseEditType'>, title: string) =>
    opens(buildRoute(`${STOCK}/fetures/form`, { title, id, editType }))
  const removes = (scenes: DeleteScenes) =>
    deletes(() => futuresPurchases.remove({ id, version, scenes }), goesBack(500))
  if (contract.stageTypeDesc === '草稿')
    return [
      {
        ...deleteDraft,
        confirmation: { title: '删除草稿', subTitle: '您确认要删除草稿吗?' },
        run: removes(DeleteScenes.draft),
      },
      { ...editDraft, run: edits(PurchaseEditType.draft, '修改期货进货单') },
    ]

  return [
    isStored(contract.stageType)
      ? { ...giveBack, run: opens(buildRoute(`${STOCK}/returnPurchase/form`, { id, pageType: 'fetures' })) }
      : {
          name: '补充修改',
          icon: 'icon-bianji2',
          run: opens(buildRoute(`${STOCK}/fetures/supplementForm`, { id })),
        },
    {
      name: '状态修改',
      icon: 'icon-zhuangtaixiugai',
      run: opens(buildRoute(`${STOCK}/fetures/stateChange`, { id, isNeedJr })),
    },
    ...(contract.purchaseOrderStatus === DocumentStatus.settled
      ? []
      : [{ name: '结算', run: replaces(settleRoutes.purchase(id)) }]),
    {
      ...forceDelete,
      isFurther: true,
      permission: 'erp:purchaseOrder:deleteFutures',
      run: removes(DeleteScenes.posted),
    },
    {
      ...forceChange,
      isFurther: true,
      permission: 'erp:purchaseOrder:editFutures',
      run: edits(PurchaseEditType.posted, '强制修改期货进货单'),
    },
    {
      ...copy,
      isFurther: true,
      permission: 'erp:purchaseOrder:copyFuturesOrder',
      confirmation: confirmCopy('期货进货单', '供应商、商品'),
      run: copies(() => futuresPurchases.copy(id), goesBack(), '正在复制'),
    },
  ]
}

export const contractPage: PageKind<FuturesPurchase> = {
  load: futuresPurchases.load,
  headOf: contract => [
    ...identityRows(contract),
    ['供应商名称', contract.supplierName],
    ['期货来源', contract.countryDesc],
    ['是否代采', showFlag(contract.isNeedCg)],
    ['是否垫资', showFlag(contract.isNeedJr)],
    ['柜号', contract.cntrNo],
    ['生产日期', contract.produceDate],
  ],
  amountsOf: contract =>
    contract.goodsInfo.length
      ? [
          ['数量合计', showWeight(contract.orderWeightDesc)],
          ...(contract.isExactAmount ? exactRows(contract) : estimateRows(contract)),
        ]
      : [],
  isPosted: ({ stageType }) => Boolean(stageType),
  settlements: paymentsOf(withLoadFailure(purchaseOrders.settlements)),
  noMemoText: '无',
  actionsOf,
}
