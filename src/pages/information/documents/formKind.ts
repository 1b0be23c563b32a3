import type { ApiEnvelope } from '@/api/envelope'
import type { SalesOrder } from '@/api/erp/salesOrder'
import type { DocumentReply } from '@/api/erp/shared'
import type { BusinessUserScope } from '@/api/uac/businessUsers'
import type { Route } from '@/pages'
import type { Query } from '@/shell/routes'
import type { Check } from '@/utils/checks'
import type { FormQuestions } from './questions'
import type { AmountKind } from './rules/amounts'
import type { FormMode } from './rules/modes'

/** The fields that every document of goods calls alike. */
export type TradeDocument = Pick<
  SalesOrder,
  | 'id'
  | 'orderNo'
  | 'orderWeight'
  | 'orderOriginAmount'
  | 'orderDiscount'
  | 'orderAmountOff'
  | 'feeInfo'
  | 'totalCost'
  | 'orderDate'
  | 'orderBusinessUserId'
  | 'orderBusinessUserName'
  | 'attachmentInfo'
  | 'memo'
  | 'scenes'
  | 'confirmTheSameNameFlag'
>

/** Where the forms of the documents differ. Methods, not fields: a form of sales is a form of documents, too. */
export interface FormKind<Document extends TradeDocument = TradeDocument> {
  /** What `editType` says in a route; a new document without it. */
  modes: Record<string, FormMode>
  /** What a new document starts with, besides what all of them do. */
  create(query: Query): Omit<Document, keyof TradeDocument>
  load(id: string): Promise<ApiEnvelope<Document>>
  /** A loaded record as the form holds it. */
  open(record: Document): Document
  /** A draft is edited as one, whatever the route says. */
  isDraft(record: Document): boolean
  save(document: Document): Promise<ApiEnvelope<DocumentReply | null>>
  checks: Check<Document>[]
  questions: FormQuestions
  /** Whether leaving a changed document without saving it asks first. */
  asksToLeave(document: Document): boolean
  amounts: AmountKind
  /** Where the document keeps what the counterparty has to pay. */
  dueField: 'orderAmountInfund' | 'orderAmountPayment'
  words: {
    saved: string
    due: string
    /** The same in the bar at the bottom. */
    dueInBar: string
    discountHint: string
  }
  businessUsers: BusinessUserScope
  listRoute: Route
  /** Where the money for it is written down. */
  settleRoute(id: string): Route
}
