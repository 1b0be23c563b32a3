/** The forms of the documents with a discount and fees are one screen: a table says what each has of its own. */
import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import type {
  CustomerSide,
  DiscountAndFees,
  GoodsDocument,
  ProductLine,
  SupplierSide,
} from '@/api/erp/documents'
import type { DocumentReply } from '@/api/erp/shared'
import type { BusinessUserScope } from '@/api/uac/businessUsers'
import type { Permission } from '@/api/uac/rights'
import type { Confirm, Confirmation } from '@/hooks/useConfirm'
import type { Route } from '@/pages'
import type { DocumentFormPath, ReadQuery } from '@/queries'
import type { Check } from '@/utils/checks'
import type { AmountKind } from './rules/amounts'
import type { FormMode } from './rules/modes'

export type TradeDocument = GoodsDocument<ProductLine, unknown> &
  DiscountAndFees &
  Partial<CustomerSide & SupplierSide>

export type FormQuery = ReadQuery<DocumentFormPath>

/** Reads an order, and answers the fields that a new document takes from it. */
export type SourceLoader<Document> = (id: string) => Promise<ApiEnvelope<Partial<Document> | null>>

export const startFrom =
  <Order, Document>(
    load: (id: string) => Promise<ApiEnvelope<Order>>,
    toFields: (order: Order) => Partial<Document>,
  ): SourceLoader<Document> =>
  async id => {
    const answer = await load(id)
    return { ...answer, result: isAccepted(answer) ? toFields(answer.result) : null }
  }

/** How a kind of document is opened, saved and left. */
export interface DocumentRules<Document extends TradeDocument> {
  create: (query: FormQuery) => Document
  load: (id: string) => Promise<ApiEnvelope<Document>>
  /** Where the form holds a loaded record differently. */
  open?: (record: Document) => Partial<Document>
  /** How a new document starts from an order, whose id the route's `id` is then. */
  source?: {
    loaderOf: (query: FormQuery) => SourceLoader<Document> | undefined
    /** Whether the form counts as changed before the user has touched it. */
    isUnsaved: boolean
    /** Where it goes when it is saved; by default as any other. */
    exit?: Route
  }
  save: (document: Document) => Promise<ApiEnvelope<DocumentReply | null>>
  checks: Check<Document>[]
  /** Asks about lines that may not be as they are meant. Only true goes on. */
  confirmLines?: (document: Document, confirm: Confirm) => Promise<boolean>
  /** What even the save on the way out demands. */
  leaveChecks?: Check<Document>[]
  /** Works out, in place, what each line comes to, and what else follows from the lines. */
  derive: (document: Document) => void
  /** The totals; undefined while an entry does not read as a number. */
  figuresOf: (document: Document) => object | undefined
  /** Reads again what it draws on. Of its own lines, a `saved` one tells that itself. */
  renew?: (document: Document, ...saved: Document[]) => Promise<Partial<Document> | undefined>
  /** To change a posted one. */
  changePermission: Permission

  confirmations: {
    /** Before the main button saves; a mode without one saves at once. */
    save: { [mode in FormMode]?: Confirmation }
    /** The back key on a changed form: yes saves it. Without one the form is left at once. */
    leave: (mode: FormMode, document: Document) => Confirmation | undefined
    /** For documents whose counterparty can be typed. */
    sameName?: Confirmation
    /** Over the documents in the way. Without a text of its own it shows the gateway's. */
    refused: Confirmation
  }
  words: { saved: string }
  listRoute: Route
}

export interface FormKind<Document extends TradeDocument> extends Omit<
  DocumentRules<Document>,
  'create' | 'figuresOf'
> {
  /** What a new document starts with, besides what all of them do. */
  create: (
    query: FormQuery,
  ) => Omit<Document, keyof GoodsDocument | keyof DiscountAndFees> & Partial<Document>
  /** Without it the form has no buttons. */
  permission?: Permission

  /** What the lines come to; undefined while a figure does not read as a number. */
  totalsOf: (lines: Document['goodsInfo']) => { orderWeight?: string; orderOriginAmount?: string }
  amounts: AmountKind
  dueField: 'orderAmountInfund' | 'orderAmountPayment'

  /** For documents that can go on to their money at once. */
  settle?: { confirmation: Confirmation; routeOf: (id: string) => Route; savedText?: string }
  words: {
    post: string
    saved: string
    due: string
    /** The same in the bar at the bottom. */
    dueInBar: string
    discountHint: string
    amountOff: string
    /** In place of a total that is not there yet; by default a dash. */
    noTotal?: string
  }
  memoLength?: number
  businessUsers: BusinessUserScope
}
