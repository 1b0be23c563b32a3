/** The lists of documents are one screen: a table says what each has of its own. */
import type { ApiEnvelope, PageRequest } from '@/api/envelope'
import { DocumentStatus, type DocumentRow } from '@/api/erp/documents'
import { StageFlag, type FuturesFacts } from '@/api/erp/futures'
import type { BusinessUserScope } from '@/api/uac/businessUsers'
import type { Permission } from '@/api/uac/rights'
import type { NextStep } from '@/components/layout/nextStep'
import { formatNull, hasPermission, showWeight } from '@/mixins/commonMixins'
import type { Route } from '@/pages'
import type { RecordPagePath } from '@/queries'
import { jump } from '@/utils/navigate'
import { chooseBusinessUsers, chooseSuppliers, chooseWarehouses } from '../choosers'
import type { SortOption } from '../components/searchReport'
import { stageColors } from '../components/stageColors'

/** A filter by a few fixed values. */
export interface ChoiceFilter {
  label: string
  /** Where the gateway reads the chosen values. */
  field: string
  options: readonly { value: number; label: string }[]
  /** By default several. `one` is sent as a list of one, `value` by itself. */
  count?: 'one' | 'value'
}

/** A filter by records that a chooser offers. */
export interface PartyFilter {
  label: string
  /** Where the gateway reads the ids. */
  field: string
  /** Those that the documents are made out to. */
  isPartner?: true
  choose: (ids: string[]) => Promise<string[] | undefined>
}

/** Pairs of a label and its value, one or two beside each other. */
export type CardLine = [label: string, value: string | number][]

export interface DocumentCard {
  id: string
  title: string
  /** `type` colours it, unless it has colours of its own. */
  badge: { type: number; label: string; colors?: ReturnType<typeof stageColors> }
  number?: string
  lines: CardLine[]
  footLabel: string
  footValue: string
}

// Method syntax, for its bivariance: every kind must be assignable to `DocumentKind<unknown, unknown>`.
export interface DocumentKind<Row = unknown, Result = unknown> {
  /** What the search field asks for. */
  hint: string
  sorts: SortOption[]
  /** What a search without a sort sends; null by default. */
  noSortFlag?: 0
  /** When the filter panel counts: see `timings`. */
  timing: 'onConfirm' | 'onNextLoad'
  /** Fields that the request holds until the panel is first confirmed or reset. */
  untilConfirmed?: object
  choices: ChoiceFilter[]
  parties: PartyFilter[]
  load(query: PageRequest): Promise<ApiEnvelope<Result>>
  /** No toast for a refusal. */
  isSilent?: boolean
  rowsOf(result: Result): Row[]
  toCard(row: Row): DocumentCard
  /** What all found documents come to. */
  totalsOf(result: Partial<Result>): [label: string, text: string][]
  viewPage: RecordPagePath
  newLabel: string
  newRoute: Route
  /** The permission to write a new one. */
  newPermission?: Permission
}

/** What an empty place that such documents would fill offers to those who may write one. */
export const newDocument = ({ newPermission, newLabel, newRoute }: DocumentKind): NextStep | undefined =>
  hasPermission(newPermission) ? [newLabel, () => jump(newRoute)] : undefined

/** The statuses of sales and purchases. */
export const orderStatuses = [
  { value: DocumentStatus.draft, label: '草稿' },
  { value: DocumentStatus.posted, label: '已过账' },
  { value: DocumentStatus.settled, label: '已结算' },
]

/** A settled order is as blue as a posted one. */
export const orderBadge = (status: number) => ({
  type: status === DocumentStatus.settled ? 40 : status,
  label: orderStatuses.find(({ value }) => value === (status || DocumentStatus.draft))?.label ?? '',
})

export const stageBadge = (stage: FuturesFacts['stageType'], label = '') => ({
  type: stage ? DocumentStatus.posted : DocumentStatus.draft,
  label,
  colors: stageColors(stage),
})

export const supplierFilter: PartyFilter = {
  label: '供应商',
  field: 'supplierIds',
  isPartner: true,
  choose: chooseSuppliers,
}

export const warehouseFilter: PartyFilter = { label: '店仓', field: 'storageIds', choose: chooseWarehouses }

export const businessUserFilter = (scope: BusinessUserScope): PartyFilter => ({
  label: '业务员',
  field: 'orderBusinessUserIds',
  choose: ids => chooseBusinessUsers(ids, scope),
})

/** Of futures orders. */
export const stageFilter: ChoiceFilter = {
  label: '订单状态',
  field: 'stageTypeFlag',
  options: [
    { value: StageFlag.onTheWay, label: '在途' },
    { value: StageFlag.inStock, label: '在库' },
  ],
  count: 'value',
}

/** The lines of a futures order's card. */
export const futuresLines = (
  row: Partial<DocumentRow> & Pick<FuturesFacts, 'produceDate'>,
  billingStatus: string,
): CardLine[] => [
  [
    ['柜号', formatNull(row.cntrNo)],
    ['生产日期', formatNull(row.produceDate)],
  ],
  [
    ['入库店仓', formatNull(row.storageName)],
    ['数量合计', showWeight(row.orderWeightDesc)],
  ],
  [
    ['业务日期', formatNull(row.orderDate)],
    ['结算状态', formatNull(billingStatus)],
  ],
]

const ORDERS = [
  ['（由近到远）', '（由远到近）'],
  ['（由高到低）', '（由低到高）'],
]

/** The eight sorts of an order list; only the names of amount and weight differ. */
export const createSorts = (amount: string, weight = '数量合计'): SortOption[] =>
  ['业务日期', '最后修改日期', amount, weight].flatMap((name, index) =>
    ORDERS[index < 2 ? 0 : 1]!.map((Subtitle, step) => ({ type: index * 2 + step + 1, name, Subtitle })),
  )

/** Its first four: by business date and by the last change. */
export const dateSorts = createSorts('').slice(0, 4)

/** Of lists of goods. */
export const goodsSorts: SortOption[] = ['货号', '库存', '销量'].flatMap((name, index) =>
  ORDERS[1]!.map((Subtitle, step) => ({ type: index * 2 + step + 1, name, Subtitle })),
)
