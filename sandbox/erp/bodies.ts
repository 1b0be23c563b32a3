/** Reads the request of a save into what the books keep. */
import { isSameId, type Id } from '../../src/api/envelope.ts'
import type { DrawnLine, GoodsDocument, ProductLine } from '../../src/api/erp/documents.ts'
import type { AttachmentCategory } from '../../src/api/erp/futures.ts'
import type { PurchaseOrder } from '../../src/api/erp/purchaseOrder.ts'
import type { PurchaseReturn } from '../../src/api/erp/purchaseReturn.ts'
import type { SalesOrder } from '../../src/api/erp/salesOrder.ts'
import type { SalesReturn } from '../../src/api/erp/salesReturn.ts'
import type { AttachmentFile, Figure } from '../../src/api/erp/shared.ts'
import type { SourceRow } from '../../src/api/erp/sourceDocuments.ts'
import { findEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import type { DocumentHead, Draw, Line, TradeContent } from './books.ts'
import type { BooksContext } from './context.ts'
import { dayOf } from '../lists.ts'
import { demandFigures } from './registers.ts'

export function toFigure(typed: Figure | undefined) {
  demandFigures(typed)
  return typed === null || typed === undefined || typed === '' ? null : Number(typed)
}

/** Whether the text is a day of the calendar, which the thirtieth of February is not. */
const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text) && dayOf(Date.parse(`${text}T00:00`)) === text

export function toDate(typed: string | null | undefined) {
  if (typed && !isDay(typed)) throw new Refusal('日期格式不正确')
  return typed || null
}

export const toId = (id: Id | null | undefined) => (id ? String(id) : null)

interface HeadBody {
  partnerId?: Id | null
  partnerName?: string | null
  orderDate?: string | null
  businessUserId?: Id | null
  attachments?: AttachmentFile[] | null
  memo?: string | null
}

/** A colleague; or whoever has left since, and is named in the books already. */
function findBusinessUser({ books, colleagues }: BooksContext, id: string | null) {
  const colleague = colleagues.find(({ userId }) => userId === id)
  if (colleague) return { businessUserId: colleague.userId, businessUserName: colleague.nickName }
  return [...books.trades, ...books.settlements].find(({ businessUserId }) => businessUserId === id)
}

export function readHead(context: BooksContext, body: HeadBody): DocumentHead {
  const businessUser = findBusinessUser(context, toId(body.businessUserId))
  return {
    partnerId: toId(body.partnerId),
    partnerName: (body.partnerName ?? '').trim(),
    orderDate: toDate(body.orderDate) ?? dayOf(context.now),
    businessUserId: businessUser?.businessUserId ?? null,
    businessUserName: businessUser?.businessUserName ?? '',
    attachments: body.attachments ?? [],
    memo: body.memo ?? '',
  }
}

type Order = PurchaseOrder | PurchaseReturn | SalesOrder | SalesReturn
type FieldOf<Kind> = Kind extends unknown ? keyof Kind : never
type ValueOf<Kind, Field> = Kind extends unknown ? (Field extends keyof Kind ? Kind[Field] : never) : never

/** The fields that only some kinds of documents have. */
type OwnFields = { [Field in Exclude<FieldOf<Order>, keyof GoodsDocument>]?: ValueOf<Order, Field> }
type TradeBody<Attachment> = Partial<GoodsDocument<ProductLine, Attachment>> & OwnFields

export function readContent(
  context: BooksContext,
  body: TradeBody<AttachmentFile>,
  lines: Line[],
): TradeContent {
  const { books } = context
  const products = [...books.goods, ...books.packages]
  const nameOf = (id: string) => body.goodsInfo?.find(({ goodsId }) => isSameId(goodsId, id))?.goodsName
  return {
    ...readHead(context, {
      ...body,
      partnerId: body.customerId ?? body.supplierId,
      partnerName: body.customerName ?? body.supplierName,
      businessUserId: body.orderBusinessUserId,
      attachments: body.attachmentInfo,
    }),
    lines: lines.map(line => ({
      ...line,
      goodsId: findEntry(products, line.goodsId, '商品', nameOf(line.goodsId)).id,
    })),
    storageId: body.storageId ? findEntry(books.storages, body.storageId, '店仓', body.storageName).id : null,
    cntrNo: body.cntrNo ?? '',
    discount: toFigure(body.orderDiscount),
    amountOff: toFigure(body.orderAmountOff),
    fees: (body.feeInfo ?? []).map(({ feeType, fee }) => ({ feeType, fee: toFigure(fee) })),
  }
}

export const readFuturesContent = (
  context: BooksContext,
  body: TradeBody<AttachmentCategory> & { produceDate?: string | null },
  lines: Line[],
): TradeContent => ({
  ...readContent(context, { ...body, storageId: null, attachmentInfo: [] }, lines),
  produceDate: body.produceDate ?? '',
  papers: (body.attachmentInfo ?? []).filter(({ attachmentInfo }) => attachmentInfo?.length),
})

/** A source names its document in one of several fields, by where the row comes from; initial stock has none. */
const sourceIdOf = (row: SourceRow) =>
  toId(row.originOrderId || row.purchaseOrderId || row.salesOrderId || row.orderId)

/** `toDraw` says what the id of a source stands for. */
export const readDrawnLines = (
  lines: DrawnLine[] = [],
  toDraw: (id: string | null) => Omit<Draw, 'weight'> = purchaseId => ({ purchaseId }),
): Line[] =>
  lines.map(line => ({
    goodsId: line.goodsId,
    weight: toFigure(line.changeWeight),
    unitAmount: toFigure(line.changeUnitAmount),
    draws: (line.associatedDocumentDetails ?? [])
      .map(row => ({ ...toDraw(sourceIdOf(row)), weight: toFigure(row.changeWeight) ?? 0 }))
      .filter(({ weight }) => weight),
  }))
