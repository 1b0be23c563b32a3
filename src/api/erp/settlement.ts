/**
 * Collections and payments: one record under two sets of names. Screens and the sandbox use the names of `Settlement`;
 * the declarations translate at the door.
 */
import { get, post, postRead, type Translation } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { AttachmentFile, Figure, RecordKey } from './shared'

export const SettlementStatus = { draft: 10, posted: 20, reversed: 30 } as const
export type SettlementStatus = (typeof SettlementStatus)[keyof typeof SettlementStatus]

/** A document, and what the settlement pays of it. */
export interface SettledOrder {
  isSales: boolean
  orderId: Id
  orderNo: string
  orderDate: string
  orderCategoryDesc: string
  /** What is still due on it. */
  originAmount: Figure
  settledAmount: Figure
  originAmountDesc?: string
  settledAmountDesc?: string
}

export interface AccountShare {
  accountId: Id
  amount: Figure
}

export interface Settlement {
  id?: string
  version?: number
  settlementNo?: string
  settlementStatus: SettlementStatus | null
  settlementDate: string
  partnerId: Id | null
  partnerName: string
  isCustomer: boolean
  /** False for an advance, which settles no documents. */
  isOrderRel: boolean
  settledOrders: SettledOrder[]
  /** What is due on the documents; for an advance, what was proposed. */
  dueAmount: Figure
  /** The accounts and the discount together. */
  totalAmount: Figure
  accountDtos: AccountShare[]
  amountOff: Figure
  businessUserId: string | null
  businessUserName: string
  attachmentDtos: AttachmentFile[]
  memo: string | null
}

export interface SettlementDetail extends Omit<Settlement, 'settledOrders' | 'accountDtos'> {
  id: string
  loadedOrders: SettledOrder[]
  accountVos: (AccountShare & { accountName: string; amountDesc?: string })[]
  /** What an advance would have to be to leave no debt. */
  proposedAmount?: Figure
  createdTime?: string
  totalAmountDesc?: string
  amountOffDesc?: string
}

/** An empty list of choices stands for all. */
export interface SettlementQuery extends PageRequest {
  keyword?: string | null
  /** Business date 1 newest 2 oldest first, last change 3 and 4, amount 5 down 6 up. */
  sortFlag?: number | null
  settlementStatuses?: SettlementStatus[]
  isOrderRel?: boolean | null
  partnerIds?: Id[]
  businessUserIds?: Id[]
  startDate?: string
  endDate?: string
}

export interface SettlementRow {
  id: string
  settlementNo: string
  settlementStatus: SettlementStatus
  settlementStatusDesc: string
  settlementDate: string
  partnerName: string
  businessUserName: string
  totalAmountDesc: string
}

export interface SettlementList {
  settlementPage: PageResult<SettlementRow>
  grandTotalDesc?: string
}

/** Our name of a field, and the gateway's in a collection and in a payment. */
const names = {
  settlementNo: ['infundOrderNo', 'paymentOrderNo'],
  settlementStatus: ['financeInfundOrderStatus', 'financePaymentOrderStatus'],
  settlementStatusDesc: ['financeInfundOrderStatusDesc', 'financePaymentOrderStatusDesc'],
  settlementStatuses: ['financeInfundOrderStatuses', 'financePaymentOrderStatuses'],
  settlementDate: ['infundDate', 'paymentDate'],
  startDate: ['infundStartDate', 'paymentStartDate'],
  endDate: ['infundEndDate', 'paymentEndDate'],
  partnerId: ['payerId', 'payeeId'],
  partnerIds: ['payerIds', 'payeeIds'],
  partnerName: ['payerName', 'payeeName'],
  settledOrders: ['infundOrderDtos', 'paymentOrderDtos'],
  loadedOrders: ['erpFmInfundOrderVos', 'erpFmPaymentOrderVos'],
  settledAmount: ['orderActualInfundAmount', 'orderActualPayAmount'],
  settledAmountDesc: ['orderActualInfundAmountDesc', 'orderActualPayAmountDesc'],
  dueAmount: ['infundOriginAmount', 'paymentOriginAmount'],
  proposedAmount: ['infundAmount', 'paymentAmount'],
  totalAmount: ['actualInfundAmount', 'actualPayAmount'],
  totalAmountDesc: ['actualInfundAmountDesc', 'actualPayAmountDesc'],
  amountOff: ['infundAmountOff', 'paymentAmountOff'],
  amountOffDesc: ['infundAmountOffDesc', 'paymentAmountOffDesc'],
  settlementPage: ['infundVos', 'paymentVos'],
  grandTotalDesc: ['actualInfundAmountTotalDesc', 'actualPayAmountTotalDesc'],
} satisfies Partial<
  Record<
    keyof (Settlement & SettlementDetail & SettledOrder & SettlementQuery & SettlementRow & SettlementList),
    [string, string]
  >
>

/** At every depth; fields without another name travel as they are. */
function rename(value: unknown, other: Map<string, string>): unknown {
  if (Array.isArray(value)) return value.map(item => rename(item, other))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [other.get(name) ?? name, rename(field, other)]),
  )
}

function translationOf(column: 0 | 1): Translation {
  const theirs = new Map(Object.entries(names).map(([ours, both]) => [ours, both[column]]))
  const ours = new Map([...theirs].map(([ours, theirs]) => [theirs, ours]))
  return { toGateway: record => rename(record, theirs), fromGateway: record => rename(record, ours) }
}

const asCollection = { translation: translationOf(0) }
const asPayment = { translation: translationOf(1) }

export const collection = {
  list: postRead<[SettlementQuery], SettlementList>('/erp/fm/infund/queryFmInfundListWithPage', asCollection),
  load: get<[id: string], SettlementDetail>('/erp/fm/infund/queryFmInfundDetailById/:id', asCollection),
  /** With an `id` it changes that one; the status says whether it is a draft. */
  save: post<[Settlement], null>('/erp/fm/infund/operateFmInfund', asCollection),
  remove: post<[{ deletedDtos: RecordKey[] }], null>('/erp/fm/infund/deleteFmInfundByIds'),
  reverse: post<[RecordKey], null>('/erp/fm/infund/rollBackFmInfund'),
}

export const payment = {
  list: postRead<[SettlementQuery], SettlementList>('/erp/fm/payment/queryFmPaymentListWithPage', asPayment),
  load: get<[id: string], SettlementDetail>('/erp/fm/payment/queryFmPaymentDetailById/:id', asPayment),
  save: post<[Settlement], null>('/erp/fm/payment/operateFmPayment', asPayment),
  remove: post<[{ deletedDtos: RecordKey[] }], null>('/erp/fm/payment/deleteFmPaymentByIds'),
  reverse: post<[RecordKey], null>('/erp/fm/payment/rollBackFmPayment'),
}

export type SettlementApi = typeof collection
