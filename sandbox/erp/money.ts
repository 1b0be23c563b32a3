/** The moves of money that the posted documents yield. Every debt and every balance is read from them. */
import { DocumentStatus } from '../../src/api/erp/documents.ts'
import { SettlementStatus } from '../../src/api/erp/settlement.ts'
import { isPosted, type Books, type Settlement, type Trade } from './books.ts'
import { tradeKinds, type PartnerKind, type SettlementCategory } from './documentKinds.ts'
import { minus, sumOf } from './figures.ts'

/** A customer owes more, or more is owed to a supplier; with a negative amount, less. */
export interface DebtMove {
  /** Null for the debt at the start, whose date is empty: before every other. */
  document: Trade | Settlement | null
  date: string
  partner: PartnerKind
  partnerId: string
  amount: number
}

/** Money that comes into an account, or with a negative amount leaves it. */
export interface CashMove {
  /** Null for the opening balance, whose date is empty. */
  document: Settlement | null
  date: string
  accountId: string
  amount: number
}

/** A settlement counts on its own day; its reversal takes all of it back on the day of the reversal. */
export const settlementEntriesOf = ({ settlements }: Books) =>
  settlements
    .filter(({ status }) => status !== SettlementStatus.draft)
    .flatMap(document => [
      { document, date: document.orderDate, sign: 1 },
      ...(document.reversedOn ? [{ document, date: document.reversedOn, sign: -1 }] : []),
    ])

/** A collection lowers a customer's debt and a payment that to a supplier; a refund raises either. */
const debtSignOf = (category: SettlementCategory, isCustomer: boolean) =>
  (category === 'collection') === isCustomer ? -1 : 1

export function debtMovesOf(books: Books): DebtMove[] {
  const opening = (partner: PartnerKind, partnerId: string, amount: unknown) =>
    Number(amount) ? [{ document: null, date: '', partner, partnerId, amount: Number(amount) }] : []
  return [
    ...books.customers.flatMap(({ id, initialInfund }) => opening('customer', id, initialInfund)),
    ...books.suppliers.flatMap(({ id, initialPayment }) => opening('supplier', id, initialPayment)),
    ...books.trades.filter(isPosted).flatMap(document => {
      const { partner, debt } = tradeKinds[document.category]
      const { orderDate, partnerId, amountDue } = document
      return partner && partnerId
        ? [{ document, date: orderDate, partner, partnerId, amount: debt * amountDue }]
        : []
    }),
    ...settlementEntriesOf(books).map(({ document, date, sign }): DebtMove => ({
      document,
      date,
      partner: document.isCustomer ? 'customer' : 'supplier',
      partnerId: document.partnerId ?? '',
      amount: sign * debtSignOf(document.category, document.isCustomer) * document.totalAmount,
    })),
  ]
}

export const cashMovesOf = (books: Books): CashMove[] => [
  ...books.accounts.map(({ id, initAmount }) => ({
    document: null,
    date: '',
    accountId: id,
    amount: Number(initAmount ?? 0),
  })),
  ...settlementEntriesOf(books).flatMap(({ document, date, sign }) =>
    document.accounts.map(({ accountId, amount }) => ({
      document,
      date,
      accountId,
      amount: sign * (document.category === 'collection' ? amount : -amount),
    })),
  ),
]

export const sumAmounts = (moves: { amount: number }[]) => sumOf(moves, ({ amount }) => amount)

/** What a customer owes, or what is owed to a supplier. */
export const debtOf = (books: Books, id: string | null) =>
  sumAmounts(debtMovesOf(books).filter(({ partnerId }) => partnerId === id))

export const balanceOf = (books: Books, id: string) =>
  sumAmounts(cashMovesOf(books).filter(({ accountId }) => accountId === id))

/** What a collection or payment without documents would have to be to leave no debt. */
export const proposeAdvance = (
  books: Books,
  category: SettlementCategory,
  isCustomer: boolean,
  partnerId: string | null,
) => Math.max(0, -debtSignOf(category, isCustomer) * debtOf(books, partnerId))

/** The posted settlements of a document, each with what it paid of it. */
export const settlementsOf = ({ settlements }: Books, tradeId: string) =>
  settlements
    .filter(
      ({ status, lines }) =>
        status === SettlementStatus.posted && lines.some(line => line.tradeId === tradeId),
    )
    .map(settlement => ({
      settlement,
      amount: sumAmounts(settlement.lines.filter(line => line.tradeId === tradeId)),
    }))

export const paidOf = (books: Books, { id }: Trade) => sumAmounts(settlementsOf(books, id))

export const openAmountOf = (books: Books, trade: Trade) =>
  isPosted(trade) ? minus(trade.amountDue, paidOf(books, trade)) : 0

export function statusOf(books: Books, trade: Trade): DocumentStatus {
  if (!isPosted(trade)) return DocumentStatus.draft
  return trade.amountDue > 0 && openAmountOf(books, trade) === 0
    ? DocumentStatus.settled
    : DocumentStatus.posted
}
