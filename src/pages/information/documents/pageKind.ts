/** The detail pages of documents are one screen: a table says what each has of its own. */
import type { ApiEnvelope } from '@/api/envelope'
import type {
  BilledCollection,
  BilledPayment,
  DiscountAndFees,
  DocumentStatus,
  GoodsDocument,
  ProductLine,
} from '@/api/erp/documents'
import { showPrice, showWeight } from '@/mixins/commonMixins'
import type { Route } from '@/pages'
import { findDocument } from '@/utils/documentPages'
import { withTexts } from '@/utils/refusals'
import { formatMoney } from '@/utils/numbers'
import type { Action } from './actions'

export type ShownDocument = GoodsDocument<ProductLine, unknown> & {
  salesOrderStatus?: DocumentStatus
  purchaseOrderStatus?: DocumentStatus
}

type Value = string | number | null | undefined

/** A label and its value, and where that leads: the page of the document that it names. */
export type Row = [label: string, value: Value, route?: Route]

/** Smaller rows below it break it down. */
export type AmountRow = [label: string, value: Value, details?: Row[]]

/** The money that has settled a document so far. */
export interface Settlements {
  title: string
  /** The rows of each collection or payment. */
  load: (id: string) => Promise<ApiEnvelope<Row[][]>>
}

export interface PageKind<Document extends ShownDocument> {
  load: (id: string) => Promise<ApiEnvelope<Document>>
  /** The names of draft, posted and settled, for pages with a step bar. */
  steps?: [string, string, string]
  headOf: (document: Document) => Row[]
  /** From the lines to the amount due, which is the last and stands out. */
  amountsOf: (document: Document) => AmountRow[]
  /** Only such a document can be settled. By default: any but one of the status draft. */
  isPosted?: (document: Document) => boolean
  settlements: Settlements
  /** What "待结算" reads without a figure; by default a dash. */
  noOpenAmountText?: string
  noMemoText?: string
  /** What the attachments' row reads when there are none. */
  noFilesText?: string
  actionsOf: (document: Document & { id: string }) => Action[]
}

/** The purchase side tells of a refused read in its own words. */
export const withLoadFailure =
  <Result>(load: (id: string) => Promise<ApiEnvelope<Result>>) =>
  (id: string) =>
    withTexts(load(id), '获取信息失败')

const settledBy =
  <Settlement>(title: string, rowsOf: (settlement: Settlement, place: number) => Row[]) =>
  (load: (id: string) => Promise<ApiEnvelope<Settlement[]>>): Settlements => ({
    title,
    async load(id) {
      const answer = await load(id)
      return { ...answer, result: answer.result && answer.result.map((row, index) => rowsOf(row, index + 1)) }
    },
  })

export const collectionsOf = settledBy<BilledCollection>('收款信息', (row, place) => [
  [`收款单${place}`, row.infundOrderNo, findDocument({ kind: '收款单', keyword: row.infundOrderNo })],
  ['收款时间', row.infundTime],
  ['收款金额', showPrice(row.actualInfundAmountDesc || formatMoney(row.actualInfundAmount))],
])

export const paymentsOf = settledBy<BilledPayment>('付款信息', (row, place) => [
  [`付款单${place}`, row.paymentOrderNo, findDocument({ kind: '付款单', keyword: row.paymentOrderNo })],
  ['付款时间', row.payTime],
  ['付款金额', showPrice(row.actualPayAmountDesc)],
])

export const identityRows = ({
  createdTime,
  orderNo,
}: Pick<GoodsDocument, 'createdTime' | 'orderNo'>): Row[] => [
  ['创建时间', createdTime],
  ['单据编号', orderNo],
]

export const totalRows = (
  document: Pick<GoodsDocument, 'orderWeightDesc' | 'orderOriginAmountDesc'> & DiscountAndFees,
): AmountRow[] => [
  ['数量合计', showWeight(document.orderWeightDesc)],
  ['金额合计', showPrice(document.orderOriginAmountDesc)],
  ['整单打折', document.orderDiscountDesc || document.orderDiscount],
]

export const amountOffRow = (document: DiscountAndFees): AmountRow => [
  '整单优惠',
  showPrice(document.orderAmountOffDesc),
]

export const feeRow = (document: DiscountAndFees, fees = document.feeDetailInfo): AmountRow => [
  '费用',
  showPrice(document.totalFeeDesc),
  fees?.map(({ feeType, feeDesc }) => [feeType ?? '', showPrice(feeDesc)]),
]
