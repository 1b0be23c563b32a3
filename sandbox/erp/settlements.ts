/** Collections and payments. */
import * as settlementApi from '../../src/api/erp/settlement.ts'
import {
  SettlementStatus,
  type SettledOrder,
  type SettlementDetail,
  type SettlementList,
  type SettlementQuery,
  type SettlementRow,
} from '../../src/api/erp/settlement.ts'
import type { RecordKey } from '../../src/api/erp/shared.ts'
import { pageOf } from '../http.ts'
import { claimEntry, findEntry, pick, removeEntry, touch, type Stored } from '../records.ts'
import { Refusal } from '../router.ts'
import { demandRight } from '../uac/rights.ts'
import { readHead, toFigure } from './bodies.ts'
import {
  findTrade,
  isPosted,
  recordOperation,
  stampDocument,
  type Books,
  type SettledLine,
  type Settlement,
} from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import { documentKinds, tradeKinds, type SettlementCategory } from './documentKinds.ts'
import { add, showMoney, sumOf } from './figures.ts'
import { dayOf, down, isBetween, isOneOf, matches, sortBy, timeOf, up, type SortKey } from '../lists.ts'
import { openAmountOf, proposeAdvance, sumAmounts } from './money.ts'
import { partnerNameOf, partnersOf } from './partners.ts'
import { demandRemoval, STATUS_CHANGED } from './trades.ts'

type Content = Omit<Settlement, keyof Stored | 'orderNo'>

const statusNames = {
  [SettlementStatus.draft]: '草稿',
  [SettlementStatus.posted]: '已过账',
  [SettlementStatus.reversed]: '已红冲',
}

const ofCategory = ({ settlements }: Books, category: SettlementCategory) =>
  settlements.filter(settlement => settlement.category === category)

/** `books` are without the settlement itself, so that what it paid before is open again. */
function readContent(
  context: BooksContext,
  books: Books,
  category: SettlementCategory,
  body: Partial<settlementApi.Settlement>,
): Content {
  const isCustomer = body.isCustomer !== false
  const isOrderRel = body.isOrderRel !== false
  const head = readHead(context, {
    ...body,
    orderDate: body.settlementDate,
    attachments: body.attachmentDtos,
  })
  if (head.partnerId)
    head.partnerName = findEntry(
      partnersOf(books, isCustomer ? 'customer' : 'supplier'),
      head.partnerId,
      isCustomer ? '客户' : '供应商',
      head.partnerName,
    ).name
  const isPosting = Number(body.settlementStatus) === SettlementStatus.posted
  const chosen = (isOrderRel ? (body.settledOrders ?? []) : []).map(
    ({ orderId, orderNo: number, settledAmount }): SettledLine => {
      const trade = findEntry(books.trades, orderId, '单据', number)
      const { id, category, orderNo, orderDate } = trade
      return {
        tradeId: id,
        category,
        orderNo,
        orderDate,
        openAmount: openAmountOf(books, trade),
        amount: toFigure(settledAmount) ?? 0,
      }
    },
  )
  // A document of which it pays nothing is none of its own.
  const lines = isPosting ? chosen.filter(({ amount }) => amount) : chosen
  return {
    ...head,
    category,
    status: isPosting ? SettlementStatus.posted : SettlementStatus.draft,
    isCustomer,
    isOrderRel,
    lines,
    dueAmount: isOrderRel ? sumOf(lines, line => line.openAmount) : (toFigure(body.dueAmount) ?? 0),
    totalAmount: toFigure(body.totalAmount) ?? 0,
    amountOff: toFigure(body.amountOff) ?? 0,
    accounts: (body.accountDtos ?? []).map(({ accountId, amount }) => ({
      accountId: findEntry(books.accounts, accountId, '账户').id,
      amount: toFigure(amount) ?? 0,
    })),
  }
}

function demandPostable(
  books: Books,
  { category, partnerId, businessUserId, lines, accounts, totalAmount, amountOff }: Content,
) {
  const word = category === 'collection' ? '收款' : '付款'
  if (!partnerId) throw new Refusal(category === 'collection' ? '请添加付款方' : '请添加收款方')
  if (!businessUserId) throw new Refusal('请添加业务员')
  if (totalAmount <= 0) throw new Refusal(`${word}总金额必须大于0`)
  if (amountOff < 0 || [...accounts, ...lines].some(({ amount }) => amount < 0))
    throw new Refusal('金额不能小于0')
  if (add(sumAmounts(accounts), amountOff) !== totalAmount)
    throw new Refusal(`账户金额与优惠之和必须等于${word}总金额`)
  if (sumAmounts(lines) > totalAmount) throw new Refusal(`${word}总金额不能小于结算金额`)
  for (const { tradeId, orderNo, openAmount } of lines) {
    const trade = findEntry(books.trades, tradeId)
    if (
      !isPosted(trade) ||
      trade.partnerId !== partnerId ||
      tradeKinds[trade.category].settledBy !== category
    )
      throw new Refusal(`单据${orderNo}不能用此${word}单结算`)
    if (sumAmounts(lines.filter(line => line.tradeId === tradeId)) > openAmount)
      throw new Refusal(`单据${orderNo}待结算金额为${showMoney(openAmount)}`)
  }
}

function save(context: BooksContext, category: SettlementCategory, body: Partial<settlementApi.Settlement>) {
  const { books, person, now } = context
  const { rights } = documentKinds[category]
  const old = body.id ? claimEntry(ofCategory(books, category), body) : undefined
  const isForced = old?.status === SettlementStatus.posted
  demandRight(context, isForced ? rights.edit : rights.save)
  const others = { ...books, settlements: books.settlements.filter(settlement => settlement !== old) }
  const content = readContent(context, others, category, body)
  if (old && old.status > content.status) throw new Refusal(STATUS_CHANGED)
  if (content.status === SettlementStatus.posted) demandPostable(others, content)

  const saved = old ? Object.assign(old, content) : { ...content, ...stampDocument(books, category, now) }
  if (old) touch(old, now)
  else books.settlements.push(saved)
  const operation = isForced
    ? '强制修改'
    : content.status === SettlementStatus.posted
      ? '过账单据'
      : old
        ? '修改草稿'
        : '保存草稿'
  recordOperation(books, saved.id, operation, person.nickName, now)
  return null
}

/** All of them, or none. */
function remove(context: BooksContext, category: SettlementCategory, keys: RecordKey[] = []) {
  const { books } = context
  const settlements = new Set(keys.map(key => claimEntry(ofCategory(books, category), key)))
  for (const { status } of settlements) demandRemoval(context, category, status === SettlementStatus.draft)
  for (const settlement of settlements) removeEntry(books.settlements, settlement)
  return null
}

function reverse(context: BooksContext, category: SettlementCategory, key: Partial<RecordKey>) {
  const { books, person, now } = context
  demandRight(context, 'erp:payment:rollBackFmPayment')
  const settlement = claimEntry(ofCategory(books, category), key)
  if (settlement.status !== SettlementStatus.posted) throw new Refusal(STATUS_CHANGED)
  // One that is dated ahead can't be taken back before its own day.
  const reversedOn = [dayOf(now), settlement.orderDate].toSorted()[1]
  touch(Object.assign(settlement, { status: SettlementStatus.reversed, reversedOn }), now)
  recordOperation(books, settlement.id, '红冲单据', person.nickName, now)
  return null
}

const describeRow = (books: Books, settlement: Settlement): SettlementRow => ({
  id: settlement.id,
  settlementNo: settlement.orderNo,
  settlementStatus: settlement.status,
  settlementStatusDesc: statusNames[settlement.status],
  settlementDate: settlement.orderDate,
  partnerName: partnerNameOf(books, settlement),
  businessUserName: settlement.businessUserName,
  totalAmountDesc: showMoney(settlement.totalAmount),
})

/** The figure is what the settlement can still pay today; a posted one shows what was open then. */
function describeLine(books: Books, { status }: Settlement, line: SettledLine): SettledOrder {
  const { name, partner } = tradeKinds[line.category]
  const trade = status !== SettlementStatus.reversed && findTrade(books, line.tradeId)
  const ownPart = status === SettlementStatus.posted ? line.amount : 0
  const open = trade ? add(openAmountOf(books, trade), ownPart) : line.openAmount
  return {
    isSales: partner === 'customer',
    orderId: line.tradeId,
    orderNo: line.orderNo,
    orderDate: line.orderDate,
    orderCategoryDesc: name,
    originAmount: open,
    originAmountDesc: showMoney(status === SettlementStatus.draft ? open : line.openAmount),
    settledAmount: line.amount,
    settledAmountDesc: showMoney(line.amount),
  }
}

function describe(books: Books, settlement: Settlement): SettlementDetail {
  const { category, partnerId, isCustomer, amountOff } = settlement
  return {
    ...describeRow(books, settlement),
    ...pick(settlement, [
      'version',
      'partnerId',
      'isCustomer',
      'isOrderRel',
      'dueAmount',
      'totalAmount',
      'amountOff',
      'businessUserId',
      'memo',
    ]),
    createdTime: timeOf(settlement.createdAt),
    amountOffDesc: showMoney(amountOff),
    proposedAmount: proposeAdvance(books, category, isCustomer, partnerId),
    attachmentDtos: settlement.attachments,
    loadedOrders: settlement.lines.map(line => describeLine(books, settlement, line)),
    accountVos: settlement.accounts.map(share => ({
      ...share,
      accountName: findEntry(books.accounts, share.accountId).accountName,
      amountDesc: showMoney(share.amount),
    })),
  }
}

const sortKeys: SortKey<Settlement>[] = [
  row => row.orderDate + row.createdAt,
  row => row.updatedAt,
  row => row.totalAmount,
]
const orders = sortKeys.flatMap(key => [down(key), up(key)])

/** Drafts and reversed ones are listed, and count in no total. */
function list(books: Books, category: SettlementCategory, query: SettlementQuery): SettlementList {
  const found = ofCategory(books, category).filter(
    row =>
      matches(query.keyword, partnerNameOf(books, row), row.orderNo) &&
      isOneOf(query.settlementStatuses, row.status) &&
      isOneOf(query.partnerIds, row.partnerId) &&
      isOneOf(query.businessUserIds, row.businessUserId) &&
      row.isOrderRel === (query.isOrderRel ?? row.isOrderRel) &&
      isBetween(row.orderDate, query.startDate, query.endDate),
  )
  const page = pageOf(sortBy(found, orders, query.sortFlag), query)
  return {
    settlementPage: { ...page, list: page.list.map(row => describeRow(books, row)) },
    grandTotalDesc: showMoney(
      sumOf(found, row => (row.status === SettlementStatus.posted ? row.totalAmount : 0)),
    ),
  }
}

export function serveSettlements({ serve }: BooksRouter) {
  for (const category of ['collection', 'payment'] as const) {
    const api = settlementApi[category]
    serve(api.list, ({ books }, query) => list(books, category, query))
    serve(api.load, ({ books }, id) => describe(books, findEntry(ofCategory(books, category), id)))
    serve(api.save, (context, body) => save(context, category, body))
    serve(api.remove, (context, { deletedDtos }) => remove(context, category, deletedDtos))
    serve(api.reverse, (context, key) => reverse(context, category, key))
  }
}
