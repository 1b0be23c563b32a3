/** Income against expenses, and what the business owns and owes. */
import * as financeApi from '../../../src/api/erp/financeReport.ts'
import type { DayRange } from '../../../src/api/erp/reportQueries.ts'
import { isPosted, type Books, type Settlement, type Trade } from '../books.ts'
import type { BooksContext, BooksRouter } from '../context.ts'
import type { PartnerKind } from '../documentKinds.ts'
import { minus, round, showMoney, showYuan, times } from '../figures.ts'
import { down, isBetween } from '../../lists.ts'
import { cashMovesOf, debtMovesOf, settlementEntriesOf, sumAmounts } from '../money.ts'
import { stockMovesOf, stockValue } from '../stock.ts'
import { describeKind, groupBy, movesUntil, percentOf, showPercent } from './rows.ts'

/** What a document adds to one kind of income or expenses. */
interface Entry {
  kind: number
  document: Trade | Settlement
  date: string
  amount: number
}

const INCOME = [1, 2, 3, 4]
const EXPENSES = [5, 6, 7, 8]
const [SURPLUS, LOSS] = [2, 6]
/** Of a settlement only the discount counts. */
const kinds = {
  sale: 1,
  futuresSale: 1,
  purchaseReturn: 3,
  payment: 4,
  purchase: 5,
  futuresPurchase: 5,
  salesReturn: 7,
  collection: 8,
}

function entriesOf(books: Books, { startDate, endDate }: DayRange): Entry[] {
  const goods = books.trades.filter(isPosted).flatMap(document => {
    const { category, lines, orderDate: date } = document
    if (category !== 'adjustment')
      return { kind: kinds[category], document, date, amount: document.amountDue }
    return lines
      .map(({ weight, unitAmount }) => times(weight, unitAmount))
      .map(value => ({ kind: value > 0 ? SURPLUS : LOSS, document, date, amount: Math.abs(value) }))
  })
  const discounts = settlementEntriesOf(books).map(({ document, date, sign }) => ({
    kind: kinds[document.category],
    document,
    date,
    amount: sign * document.amountOff,
  }))
  return [...goods, ...discounts].filter(({ date }) => isBetween(date, startDate, endDate))
}

/** The newest first; without those that come to nothing, such as a discount that was reversed in the same period. */
const documentsOf = (entries: Entry[], kind: number) =>
  [
    ...groupBy(
      entries.filter(entry => entry.kind === kind),
      ({ document }) => document,
    ),
  ]
    .map(([document, parts]) => ({ document, date: parts[0]!.date, amount: sumAmounts(parts) }))
    .filter(({ amount }) => amount)
    .toSorted(down(({ document, date }) => `${date} ${document.id}`))

function reportCondition({ books }: BooksContext, range: DayRange) {
  const entries = entriesOf(books, range)
  const sumSide = (side: number[]) => {
    const total = sumAmounts(entries.filter(({ kind }) => side.includes(kind)))
    const rows = side.map(sourceType => {
      const documents = documentsOf(entries, sourceType)
      const amount = sumAmounts(documents)
      return {
        sourceType,
        amountDesc: showYuan(amount),
        rate: Math.max(0, percentOf(amount, total)),
        rateDesc: showPercent(amount, total),
        orderNumDesc: String(documents.length),
      }
    })
    return { total: round(total, 2), rows }
  }
  const [income, expenses] = [sumSide(INCOME), sumSide(EXPENSES)]
  return {
    profitAmountTotalDesc: showYuan(minus(income.total, expenses.total)),
    infundAmountTotal: income.total,
    infundAmountTotalDesc: showYuan(income.total),
    infundVos: income.rows,
    paymentAmountTotal: expenses.total,
    paymentAmountTotalDesc: showYuan(expenses.total),
    paymentVos: expenses.rows,
  }
}

function listDocuments({ books }: BooksContext, query: DayRange & { dataType?: number }) {
  const entries = documentsOf(entriesOf(books, query), Number(query.dataType))
  const orders = entries.map(({ document, date, amount }) => ({
    orderCategoryDesc: describeKind(document, amount < 0),
    orderNo: document.orderNo,
    orderDate: date,
    orderAmountDesc: showMoney(amount),
  }))
  return [...groupBy(orders, ({ orderDate }) => orderDate).values()].map(orderVos => ({ orderVos }))
}

function reportBalance(
  { books, now }: BooksContext,
  query: { balanceType?: financeApi.Side; endDate?: string },
) {
  const cash = movesUntil(now, cashMovesOf(books), query.endDate)
  const debts = movesUntil(now, debtMovesOf(books), query.endDate)
  const stock = movesUntil(now, stockMovesOf(books), query.endDate)
  const debtOf = (kind: PartnerKind) => sumAmounts(debts.filter(({ partner }) => partner === kind))
  const assets = [
    ...books.accounts.map(({ id, accountName }) => ({
      accountName,
      amount: sumAmounts(cash.filter(({ accountId }) => accountId === id)),
    })),
    { accountName: '应收账款', amount: debtOf('customer') },
    { accountName: '库存商品', amount: round(stockValue(stock), 2) },
  ]
  const rows =
    query.balanceType === financeApi.Side.outgoing
      ? [{ accountName: '应付账款', amount: debtOf('supplier') }]
      : assets
  return {
    // The screen labels this total "assets" on both sides.
    balanceAmountTotalDesc: showMoney(sumAmounts(assets)),
    streamAmountDesc: showMoney(sumAmounts(rows)),
    amountDesc: showMoney(sumAmounts(rows)),
    financeBalanceVos: rows.map(({ accountName, amount }) => ({
      accountName,
      endAmountDesc: showMoney(amount),
    })),
  }
}

export function serveStatements({ serve }: BooksRouter) {
  serve(financeApi.condition, reportCondition)
  serve(financeApi.conditionDocuments, listDocuments)
  serve(financeApi.balanceSheet, reportBalance)
}
