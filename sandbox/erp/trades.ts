/** Saving, deleting and copying: the same for every document of goods. A refusal leaves the books as they were. */
import { DeleteScenes, SaveScenes, type DeleteRequest } from '../../src/api/erp/documents.ts'
import { Stage } from '../../src/api/erp/futures.ts'
import { SettlementStatus } from '../../src/api/erp/settlement.ts'
import type { DocumentReply, RecordKey } from '../../src/api/erp/shared.ts'
import { claimEntry, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal } from '../router.ts'
import { demandRight, hasRight } from '../uac/rights.ts'
import { computeAmountDue } from './amounts.ts'
import {
  findTrade,
  isPosted,
  recordOperation,
  stampDocument,
  tradesOf,
  type Books,
  type Settlement,
  type Trade,
  type TradeContent,
} from './books.ts'
import type { BooksContext } from './context.ts'
import { describeProduct } from './descriptions.ts'
import {
  documentKinds,
  isFutures,
  tradeKinds,
  type PartnerKind,
  type TradeCategory,
} from './documentKinds.ts'
import { prepareLines } from './draws.ts'
import { minus, showWeight } from './figures.ts'
import { dayOf, timeOf } from '../lists.ts'
import { customers, suppliers } from './members.ts'
import { paidOf, settlementsOf } from './money.ts'
import { partnersOf } from './partners.ts'
import { saveEntry } from './registers.ts'
import { drawingOn, toRelated } from './related.ts'
import { keyOfLot, stockMovesOf, stockWeight, sumLots, without } from './stock.ts'

export interface SaveRequest extends Partial<RecordKey> {
  scenes?: SaveScenes
  confirmTheSameNameFlag?: boolean
}

export const STATUS_CHANGED = '单据状态已变更，请刷新后重试'

/**
 * Texts for the operation log. `saveTrade` also uses the keys to tell whether a requested scene
 * exists, so a new scene is refused until it has an entry here.
 */
const operations: Record<SaveScenes, string> = {
  [SaveScenes.newDraft]: '保存草稿',
  [SaveScenes.postNew]: '过账单据',
  [SaveScenes.editDraft]: '修改草稿',
  [SaveScenes.postDraft]: '过账单据',
  [SaveScenes.forceChange]: '强制修改',
  [SaveScenes.supplement]: '补充修改',
}

/**
 * One document can be in the way for two reasons, for instance by drawing on the trade and by
 * being overdrawn without it. The set names it once and keeps the order of first appearance.
 */
const inTheWay = (documents: (Trade | Settlement)[], deed: '修改' | '删除'): DocumentReply => ({
  hasError: true,
  message: `当前单据存在与其他单据的关联关系，须先${deed}以下关联单据，方可执行${deed}操作。`,
  associateDocumentInfo: [...new Set(documents)].map(toRelated),
})

/**
 * The documents that would be left with more than there is, if `trade` stood in the books in place of `old`.
 * When `trade` is the one that takes too much, it is refused.
 */
function findOverdrawn(books: Books, old?: Trade, trade?: Trade) {
  // The old version leaves the books before the new one enters, so a changed document isn't
  // counted twice. Without `trade` this is the state after a deletion.
  const others = without(books, old?.id).trades
  const moves = stockMovesOf({ ...books, trades: trade ? [...others, trade] : others })
  return [...sumLots(moves)]
    .filter(([, { weight }]) => weight < 0)
    .flatMap(([key, lot]) => {
      const taken = moves.filter(move => move.weight < 0 && keyOfLot(move) === key)
      // Adding back what `trade` itself takes shows what the others left for it. With 100 bought,
      // 70 drawn by others and 40 wanted, the lot stands at −10 and 30 were left, so `trade` is
      // refused. If the result is still negative, the others lack goods because `trade` brings in
      // too little, and they are returned.
      const left = minus(lot.weight, stockWeight(taken.filter(move => move.trade === trade)))
      if (left >= 0) {
        const source = findTrade(books, lot.purchaseId)?.orderNo ?? '初始库存'
        const { goodsName } = describeProduct(books, lot.goodsId)
        throw new Refusal(`${source}中“${goodsName}”库存不足，剩余${showWeight(left)}kg`)
      }
      return taken.flatMap(move => (move.trade && move.trade !== trade ? [move.trade] : []))
    })
}

/** A change by force needs a document that nothing rests on; a supplement only has to leave enough for the others. */
function findResting(books: Books, old: Trade, trade: Trade, scenes: SaveScenes) {
  // Drafts don't hold up a change, unlike in `removeTrade`, where whatever draws on the document
  // blocks its deletion.
  const drawing = drawingOn(books, old.id).filter(isPosted)
  const settling = settlementsOf(books, old.id).map(({ settlement }) => settlement)
  if (scenes === SaveScenes.forceChange) return [...drawing, ...settling]
  // For a supplement, settlements matter once the new amount falls below what is paid: 470.5
  // against 3000 is blocked, 6370.5 is not. Whether the weight suffices is left to
  // `findOverdrawn`.
  return [
    ...(old.category === 'futuresSale' ? drawing : []),
    ...(trade.amountDue < paidOf(books, old) ? settling : []),
  ]
}

/** The document that the change is meant for; none for a new one, which may carry the id of what it was made from. */
function claimTrade(books: Books, category: TradeCategory, request: SaveRequest, scenes: SaveScenes) {
  const trades = tradesOf(books, category)
  if (scenes <= SaveScenes.postNew) {
    // An id from the same category means that the document was saved before. An id from another
    // category is let through, as a return carries the id of its order.
    if (trades.some(({ id }) => id === request.id)) throw new Refusal('单据已存在，请刷新后重试')
    return undefined
  }
  const trade = claimEntry(trades, request)
  // The comparison with `forceChange` is evaluated first: the two scenes for drafts need an
  // unposted document, force and supplement a posted one. These tests rely on the numeric order of
  // the scenes.
  if (isPosted(trade) !== scenes >= SaveScenes.forceChange) throw new Refusal(STATUS_CHANGED)
  return trade
}

/** A supplement stays with its contracts; the rest a futures order keeps, whatever the request says. */
function keepAgreed(trade: Trade, old: Trade, scenes: SaveScenes) {
  if (scenes === SaveScenes.supplement) {
    // Compares the ids as joined text, so the same contracts in a different order count as a
    // change.
    if (trade.purchaseIds?.join() !== old.purchaseIds?.join()) throw new Refusal('补充修改不能更换期货采购单')
    trade.partnerId = old.partnerId
  }
  // While the old version is a draft, stages and warehouse may still change freely.
  if (!trade.contract || !old.contract || !isPosted(old)) return
  const { stages, isNeedCg, isNeedJr } = old.contract
  trade.contract = { ...trade.contract, stages, isNeedCg, isNeedJr }
  trade.storageId = old.storageId
}

/**
 * Called for posting alone, so a draft may be incomplete. The partner is tested by name because a
 * new one has no id yet. A discount left undefined becomes NaN, which fails both comparisons and
 * passes.
 */
function demandComplete(trade: Trade) {
  const { partner } = tradeKinds[trade.category]
  if (partner && !trade.partnerName) throw new Refusal(partner === 'customer' ? '请添加客户' : '请输入供应商')
  if (!trade.storageId && !isFutures(trade.category)) throw new Refusal('请选择店仓')
  if (!trade.businessUserId) throw new Refusal('请选择业务员')
  if (Number(trade.discount) < 0 || Number(trade.discount) > 1) throw new Refusal('整单打折须在0和1之间')
}

const addPartner = (context: BooksContext, kind: PartnerKind, name: string) =>
  kind === 'customer'
    ? saveEntry(context, customers, {
        customerName: name,
        customerCategory: context.books.categories[0]?.id,
        isActive: 1,
      })
    : saveEntry(context, suppliers, { supplierName: name, isActive: 1 })

export function saveTrade(
  context: BooksContext,
  category: TradeCategory,
  request: SaveRequest,
  content: TradeContent,
): DocumentReply {
  const { books, person, now } = context
  const { rights, partner } = tradeKinds[category]
  // A missing scene becomes NaN, finds no entry in `operations` and is refused.
  const scenes = Number(request.scenes) as SaveScenes
  if (!operations[scenes] || (scenes === SaveScenes.supplement && !isFutures(category)))
    throw new Refusal('操作类型不正确')
  demandRight(context, scenes === SaveScenes.forceChange ? rights.edit : rights.save)
  const old = claimTrade(books, category, request, scenes)
  const unsaved = { id: '', version: 0, createdAt: now, updatedAt: now, orderNo: '', postedAt: null }
  // Works on a new object, so the entry in the books stays as it is until all checks have passed.
  // The content overrides the old fields, and the amount is computed here, not taken from the
  // request.
  const trade: Trade = {
    ...(old ?? unsaved),
    ...content,
    category,
    amountDue: computeAmountDue(category, content),
  }
  if (old) keepAgreed(trade, old, scenes)
  const partners = partner ? partnersOf(books, partner) : []
  if (trade.partnerId)
    trade.partnerName = findEntry(
      partners,
      trade.partnerId,
      partner === 'customer' ? '客户' : '供应商',
      trade.partnerName,
    ).name

  if (scenes !== SaveScenes.newDraft && scenes !== SaveScenes.editDraft) {
    demandComplete(trade)
    const resting = old && scenes >= SaveScenes.forceChange ? findResting(books, old, trade, scenes) : []
    if (resting.length) return inTheWay(resting, '修改')
    // The lines are prepared against books without the old version, so that what it drew itself is
    // available to it again.
    prepareLines[category](without(books, old?.id), trade)
    if (trade.amountDue < 0) throw new Refusal('单据金额不能小于0')
    // A change of a posted document keeps the first posting time; a draft gets its time now.
    trade.postedAt ??= now
    const overdrawn = findOverdrawn(books, old, trade)
    if (overdrawn.length) return inTheWay(overdrawn, '修改')
    // Comes after the stock checks, so that goods running short don't leave a new partner behind.
    // If the name is taken, nothing is saved and `repeatFlag` asks back; the same request with
    // `confirmTheSameNameFlag` adds a second partner of that name.
    if (partner && !trade.partnerId) {
      const isTaken = partners.some(({ name }) => name === trade.partnerName)
      if (isTaken && !request.confirmTheSameNameFlag) return { repeatFlag: true }
      trade.partnerId = addPartner(context, partner, trade.partnerName).id
    }
    // A contract posted for the first time starts as signed. A later change has its stages from
    // `keepAgreed` and skips this.
    if (trade.contract && !trade.contract.stages.length)
      trade.contract.stages = [
        { stageType: Stage.signed, attachmentInfo: [], creator: person.nickName, stageTime: timeOf(now) },
      ]
  }

  // Writes into the existing entry, so it keeps its place in the books. A new trade is stamped in
  // the same object, which is why `trade.id` is filled in by the time it is logged and returned.
  if (old) touch(Object.assign(old, trade), now)
  else books.trades.push(Object.assign(trade, stampDocument(books, category, now)))
  recordOperation(books, trade.id, operations[scenes], person.nickName, now)
  return { id: trade.id }
}

/** Whoever may write a draft may delete one, too. */
export function demandRemoval(context: BooksContext, category: keyof typeof documentKinds, isDraft: boolean) {
  const { save, remove } = documentKinds[category].rights
  if (!isDraft || !hasRight(context, save)) demandRight(context, remove)
}

export function removeTrade(
  context: BooksContext,
  category: TradeCategory,
  request: Partial<DeleteRequest>,
): DocumentReply {
  const { books } = context
  const trade = claimEntry(tradesOf(books, category), request)
  // Refuses a deletion meant for a draft that has been posted in the meantime, and the reverse.
  if (isPosted(trade) !== (Number(request.scenes) === DeleteScenes.posted)) throw new Refusal(STATUS_CHANGED)
  demandRemoval(context, category, !isPosted(trade))
  // Taking away a return can leave others short: with 1000 bought, 400 sold, 150 taken back and
  // 750 returned to the supplier, losing the 150 puts the lot at −150, and both takers are named.
  // Reversed settlements don't count.
  const documents = [
    ...drawingOn(books, trade.id),
    ...findOverdrawn(books, trade),
    ...books.settlements.filter(
      ({ status, lines }) =>
        status !== SettlementStatus.reversed && lines.some(({ tradeId }) => tradeId === trade.id),
    ),
  ]
  if (documents.length) return inTheWay(documents, '删除')
  removeEntry(books.trades, trade)
  return {}
}

/** A new draft of the same goods and prices. A contract starts again as an estimate. */
export function copyTrade(
  context: BooksContext,
  category: 'sale' | 'purchase' | 'futuresPurchase',
  id: string,
) {
  const { books, person, now } = context
  demandRight(context, tradeKinds[category].rights.copy!)
  // The deep clone keeps later edits of the copy's lines away from the original. The fresh stamp
  // has to follow it, or the copy would keep the old identity.
  const copy: Trade = {
    ...structuredClone(findEntry(tradesOf(books, category), id)),
    ...stampDocument(books, category, now),
    postedAt: null,
    orderDate: dayOf(now),
    attachments: [],
  }
  if (copy.contract) {
    const estimate = {
      isExactAmount: 0,
      depositAmount: null,
      finalPaymentAmount: null,
      tax: null,
      stages: [],
    }
    Object.assign(copy.contract, estimate)
    // Has to come after the exact figures are cleared, because the amount is computed from them.
    // Other fees remain part of the estimate.
    Object.assign(copy, { storageId: null, papers: [], amountDue: computeAmountDue(category, copy) })
  }
  books.trades.push(copy)
  recordOperation(books, copy.id, '复制单据', person.nickName, now)
  return null
}
