/** Saving, deleting and copying: the same for sales and purchases. */
import type { FeeLine, SaveScenes } from '../../src/api/erp/documents.ts'
import type { AttachmentFile, DocumentReply, Figure, RelatedDocument } from '../../src/api/erp/shared.ts'
import { sum } from '../../src/utils/decimal.ts'
import { type Stored, claimEntry, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal } from '../router.ts'
import { demandRight } from '../uac/rights.ts'
import { stamp, type Books, type Line, type Trade } from './books.ts'
import type { BooksContext } from './context.ts'
import { dayOf, timeOf } from './lists.ts'
import { demandFigures } from './registers.ts'
import { relatedTo } from './related.ts'

export type Content = Omit<Trade, keyof Stored | 'orderNo' | 'status'>

/** Where sales and purchases differ. */
export interface TradeKind {
  amounts: 'salesOrder' | 'purchaseOrder'
  prefix: string
  rows: (books: Books) => Trade[]
  rights: { save: string; edit: string; remove: string; copy: string }
  partners: (books: Books) => { id: string; name: string }[]
  addPartner: (context: BooksContext, name: string) => string
  noPartner: string
  /** What else must hold before the document counts. */
  check: (books: Books, content: Content, id?: string) => void
}

/** The fields that both kinds call alike. */
export interface TradeBody {
  id?: string
  version?: number
  scenes?: SaveScenes
  confirmTheSameNameFlag?: boolean
  storageId?: string | null
  cntrNo?: string | null
  orderDiscount?: Figure
  orderAmountOff?: Figure
  feeInfo?: FeeLine[]
  orderDate?: string | null
  orderBusinessUserId?: string | null
  attachmentInfo?: AttachmentFile[]
  memo?: string | null
}

export const toFigure = (typed: Figure | undefined): Figure => {
  demandFigures(typed)
  return typed === null || typed === undefined || typed === '' ? null : (sum([typed]) ?? null)
}

export function readContent(
  { books, colleagues, now }: BooksContext,
  body: TradeBody,
  partner: { partnerId: string | null | undefined; partnerName: string | null | undefined },
  lines: Line[],
): Content {
  const businessUser = colleagues.find(({ userId }) => userId === body.orderBusinessUserId)
  for (const { goodsId } of lines) findEntry([...books.goods, ...books.packages], goodsId)
  return {
    partnerId: partner.partnerId || null,
    partnerName: (partner.partnerName ?? '').trim(),
    lines,
    storageId: body.storageId ? findEntry(books.storages, body.storageId).id : null,
    cntrNo: body.cntrNo ?? '',
    discount: toFigure(body.orderDiscount),
    amountOff: toFigure(body.orderAmountOff),
    fees: (body.feeInfo ?? []).map(({ feeType, fee }) => ({ feeType, fee: toFigure(fee) })),
    orderDate: /^\d{4}-\d\d-\d\d$/.test(body.orderDate ?? '') ? body.orderDate! : dayOf(now),
    businessUserId: businessUser?.userId ?? null,
    businessUserName: businessUser?.nickName ?? '',
    attachments: body.attachmentInfo ?? [],
    memo: body.memo ?? '',
  }
}

function record({ books, person, now }: BooksContext, documentId: string, operationTypeDesc: string) {
  books.operations.unshift({
    documentId,
    operationTypeDesc,
    lastOperator: person.nickName,
    updateTime: timeOf(now),
  })
}

const numberTrade = ({ books, now }: BooksContext, { prefix }: TradeKind) =>
  prefix + dayOf(now).replaceAll('-', '') + String(books.next()).padStart(4, '0')

const inTheWay = (documents: RelatedDocument[]): DocumentReply => ({
  hasError: true,
  associateDocumentInfo: documents,
})

const operations: Record<SaveScenes, string> = {
  1: '保存草稿',
  2: '过账单据',
  3: '修改草稿',
  4: '过账单据',
  5: '强制修改',
  6: '补充修改',
}

/** The document that the change is meant for; none for a new one. */
function claimTrade({ books }: BooksContext, kind: TradeKind, body: TradeBody, scenes: SaveScenes) {
  if (scenes <= 2) {
    if (body.id) throw new Refusal('单据已存在，请刷新后重试')
    return undefined
  }
  const trade = claimEntry(kind.rows(books), body)
  if ((trade.status === 10) !== (scenes !== 5)) throw new Refusal('单据状态已变更，请刷新后重试')
  return trade
}

export function saveTrade(
  context: BooksContext,
  kind: TradeKind,
  body: TradeBody,
  content: Content,
): DocumentReply {
  const { books, now } = context
  const scenes = Number(body.scenes) as SaveScenes
  if (!operations[scenes]) throw new Refusal('操作类型不正确')
  demandRight(context, scenes === 5 ? kind.rights.edit : kind.rights.save)
  const old = claimTrade(context, kind, body, scenes)
  const isDraft = scenes === 1 || scenes === 3
  const partners = kind.partners(books)
  if (content.partnerId) content.partnerName = findEntry(partners, content.partnerId).name
  if (!isDraft) {
    if (!content.partnerName) throw new Refusal(kind.noPartner)
    if (!content.storageId) throw new Refusal('请选择店仓')
    if (!content.businessUserId) throw new Refusal('请选择业务员')
    const documents = old && scenes === 5 ? relatedTo.trade(books, old.id) : []
    if (documents.length) return inTheWay(documents)
    kind.check(books, content, old?.id)
    if (!content.partnerId) {
      const isTaken = partners.some(({ name }) => name === content.partnerName)
      if (isTaken && !body.confirmTheSameNameFlag) return { repeatFlag: true }
      content.partnerId = kind.addPartner(context, content.partnerName)
    }
  }
  const trade: Trade = old ?? {
    ...content,
    ...stamp(books, now),
    orderNo: numberTrade(context, kind),
    status: 10,
  }
  if (old) {
    Object.assign(old, content)
    touch(old, now)
  } else kind.rows(books).push(trade)
  if (!isDraft) trade.status = 20
  record(context, trade.id, operations[scenes])
  return { id: trade.id }
}

export function removeTrade(
  context: BooksContext,
  kind: TradeKind,
  key: { id?: string; version?: number; scenes?: number },
): DocumentReply {
  const { books } = context
  const trade = claimEntry(kind.rows(books), key)
  const isDraft = trade.status === 10
  if (isDraft !== (Number(key.scenes) === 1)) throw new Refusal('单据状态已变更，请刷新后重试')
  if (!isDraft) demandRight(context, kind.rights.remove)
  const documents = relatedTo.trade(books, trade.id)
  if (documents.length) return inTheWay(documents)
  removeEntry(kind.rows(books), trade)
  return {}
}

export function copyTrade(context: BooksContext, kind: TradeKind, id: string) {
  const { books, now } = context
  demandRight(context, kind.rights.copy)
  const copy: Trade = {
    ...structuredClone(findEntry(kind.rows(books), id)),
    ...stamp(books, now),
    orderNo: numberTrade(context, kind),
    status: 10,
    orderDate: dayOf(now),
    attachments: [],
  }
  kind.rows(books).push(copy)
  record(context, copy.id, '复制单据')
  return null
}
