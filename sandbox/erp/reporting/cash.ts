/** What the accounts hold, and the money that came and went. A reversal flows the other way, on its own day. */
import * as financeApi from '../../../src/api/erp/financeReport.ts'
import { Side } from '../../../src/api/erp/financeReport.ts'
import { Refusal } from '../../router.ts'
import type { Books, Settlement } from '../books.ts'
import type { BooksContext, BooksRouter } from '../context.ts'
import { add, showMoney } from '../figures.ts'
import { isBetween, isOneOf, up } from '../../lists.ts'
import { cashMovesOf, sumAmounts, type CashMove } from '../money.ts'
import { partnerNameOf } from '../partners.ts'
import { describeKind, groupBy, sortByField } from './rows.ts'

/**
 * A move known to have a document, so the code below can read it without a check; the filter in
 * `flowsOf` vouches for that.
 */
type Flow = CashMove & { document: Settlement }

/** The oldest first; an opening balance is no flow. */
const flowsOf = (books: Books) =>
  cashMovesOf(books)
    .filter((move): move is Flow => Boolean(move.document && move.amount))
    .toSorted(up(({ date }) => date))

const inflows = (flows: Flow[]) => flows.filter(({ amount }) => amount > 0)
/**
 * The sign alone tells the direction, and `flowsOf` drops zero, so a flow is on exactly one of the
 * two sides.
 */
const outflows = (flows: Flow[]) => flows.filter(({ amount }) => amount < 0)
const showSum = (flows: Flow[]) => showMoney(Math.abs(sumAmounts(flows)))

function describeFlow({ document, amount }: Flow) {
  // A flow is a reversal when its sign does not fit its document: 500 on a payment or −500 on a
  // collection. A collection of 500 gives true !== true, thus false.
  return {
    orderCategoryDesc: describeKind(document, amount > 0 !== (document.category === 'collection')),
    orderNo: document.orderNo,
    businessUserName: document.businessUserName,
    amountDesc: showMoney(Math.abs(amount)),
  }
}

function listBalances({ books }: BooksContext) {
  // All moves, opening balances among them, since `flowsOf` would leave those out of the sum.
  const moves = cashMovesOf(books)
  return {
    bankBalanceAmountDesc: showMoney(sumAmounts(moves)),
    accountVos: books.accounts.map(({ id, accountName }) => ({
      accountId: id,
      accountName,
      amountDesc: showMoney(sumAmounts(moves.filter(({ accountId }) => accountId === id))),
    })),
  }
}

function listDays({ books }: BooksContext, id: string) {
  const account = books.accounts.find(account => account.id === id)
  if (!account) throw new Refusal('账户不存在')
  const flows = flowsOf(books).filter(({ accountId }) => accountId === id)
  // The flows have no opening balance, so the running one starts from the account.
  let balance = add(account.initAmount)
  // The days must come oldest first, because each adds to the balance that the day before has
  // left. From 1,000, a day of +500 and −200 ends at 1,300, and a next day of −300 at 1,000.
  const days = [...groupBy(flows, ({ date }) => date)].map(([date, flows]) => {
    balance = add(balance, sumAmounts(flows))
    return {
      date,
      bankBalanceAmountDesc: showMoney(balance),
      incomeAmountDesc: showSum(inflows(flows)),
      expendAmountDesc: showSum(outflows(flows)),
      logDetailVos: flows.map(flow => ({
        ...describeFlow(flow),
        orderDate: date,
        orderCategory: flow.amount > 0 ? Side.incoming : Side.outgoing,
        isCustomer: flow.document.isCustomer,
        customer: partnerNameOf(books, flow.document),
      })),
    }
  })
  // By now the balance is that of the last day; the days are turned round for the answer after
  // they have been added up.
  return {
    bankBalanceAmountTotalDesc: showMoney(balance),
    initAmountDesc: showMoney(add(account.initAmount)),
    incomeAmountTotalDesc: showSum(inflows(flows)),
    expendAmountTotalDesc: showSum(outflows(flows)),
    logVos: days.toReversed(),
  }
}

function listFlows({ books }: BooksContext, query: Partial<financeApi.CashQuery>) {
  const flows = flowsOf(books).filter(
    ({ date, accountId, document }) =>
      isBetween(date, query.startDate, query.endDate) &&
      isOneOf(query.accountIds, accountId) &&
      isOneOf(query.businessUserIds, document.businessUserId) &&
      isOneOf(query.userIds, document.partnerId),
  )
  // Any other `financeType` than outgoing shows what came in, while the totals below give both
  // sides. As a side holds one sign, a document and its reversal do not fall into one row.
  const side = query.financeType === Side.outgoing ? outflows(flows) : inflows(flows)
  // A document that is split over accounts is one row.
  const rows = [...groupBy(side, ({ document }) => document).values()].map(parts => ({
    operateDate: parts[0]!.date,
    ...describeFlow({ ...parts[0]!, amount: sumAmounts(parts) }),
  }))
  return {
    infundAmountTotalDesc: showSum(inflows(flows)),
    paymentAmountTotalDesc: showSum(outflows(flows)),
    infundVos: sortByField(rows.toReversed(), query),
  }
}

export function serveCashReports({ serve }: BooksRouter) {
  serve(financeApi.accountBalances, listBalances)
  serve(financeApi.accountDays, listDays)
  serve(financeApi.cashFlow, listFlows)
}
