/** The detail pages of documents are one screen: a table says what each has of its own. */
import type { ApiEnvelope } from '@/api/envelope'
import type { SalesOrder } from '@/api/erp/salesOrder'
import type { DocumentReply, RecordKey } from '@/api/erp/shared'
import type { Confirmation } from '@/hooks/useConfirm'
import type { Route } from '@/pages'
import type GoodsItem from '../components/GoodsItem.vue'

/** The fields that every document of goods calls alike. */
export type ShownDocument = Pick<
  SalesOrder,
  | 'version'
  | 'goodsInfo'
  | 'totalFee'
  | 'totalFeeDesc'
  | 'feeDetailInfo'
  | 'amountToBeSettledDesc'
  | 'orderDate'
  | 'orderBusinessUserName'
  | 'memo'
  | 'attachmentInfo'
>

/** What a user can do with a document. `more` unfolds further actions, `settle` stands as a button beside the others. */
export type Action =
  'del' | 'edit' | 'more' | 'giveBack' | 'forceModification' | 'forceDel' | 'copy' | 'settle'

export type Row = [label: string, value: string | number | null | undefined]

// Methods, not fields: a page of orders is a page of documents, too.
export interface PageKind<Document extends ShownDocument = ShownDocument, Settlement = unknown> {
  steps: { value: number; label: string }[]
  stepOf(document: Document): number | undefined
  load(id: string): Promise<ApiEnvelope<Document>>
  /** The money that has settled the document so far. */
  loadSettlements(id: string): Promise<ApiEnvelope<Settlement[]>>
  /** `scenes` 1 deletes a draft, 2 a document that counts. */
  remove(key: RecordKey & { scenes: 1 | 2 }): Promise<ApiEnvelope<DocumentReply | null>>
  copy?(id: string): Promise<ApiEnvelope>

  headOf(document: Document): Row[]
  goodsTitle: string
  orderType: InstanceType<typeof GoodsItem>['$props']['orderType']
  /** From the lines to the fees. */
  amountsOf(document: Document): Row[]
  dueOf(document: Document): Row
  settlementsTitle: string
  /** `place` counts from 1. */
  settlementOf(settlement: Settlement, place: number): Row[]

  actionsOf(document: Document): Action[]
  furtherActions: Action[]
  /** Where actions lead. */
  routesOf(id: string): { [action in Action]?: Route }
  permissions: { [action in Action]?: string }
  /** What the user is asked before. */
  questions: { [action in Action]?: Confirmation }
  listRoute: Route
}
