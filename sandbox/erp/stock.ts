import { computeAmountDue, computeFeeTotal } from '../../src/pages/information/documents/rules/amounts.ts'
import type { Books, Line, Trade } from './books.ts'
import { add, minus, sumOf, times } from './figures.ts'

export const isPosted = ({ status }: Trade) => status !== 10

export const originAmountOf = (trade: Trade) =>
  sumOf(trade.lines, line => times(line.weight, line.unitAmount))
export const weightOf = (trade: Trade) => sumOf(trade.lines, line => line.weight)
export const feesOf = (trade: Trade) => Number(computeFeeTotal(trade.fees) ?? 0)

/** The receivable of a sale, the payable of a purchase. */
export const amountDueOf = (kind: 'salesOrder' | 'purchaseOrder', trade: Trade) =>
  Number(
    computeAmountDue(kind, {
      orderOriginAmount: originAmountOf(trade),
      orderDiscount: trade.discount,
      orderAmountOff: trade.amountOff,
      totalCost: feesOf(trade),
    }) ?? 0,
  )

/** What a kilogram of the goods cost, with its share of the discount and the fees. */
export function unitCostOf(purchase: Trade, goodsId: string) {
  const lines = purchase.lines.filter(line => line.goodsId === goodsId)
  const weight = sumOf(lines, line => line.weight)
  const origin = originAmountOf(purchase)
  const share = origin ? amountDueOf('purchaseOrder', purchase) / origin : 1
  return weight ? (sumOf(lines, line => times(line.weight, line.unitAmount)) * share) / weight : 0
}

/** What the posted sales have drawn; one of them can be left out, whose own draws may change. */
export const drawsOn = (books: Books, purchaseId: string | null, goodsId?: string, exceptSale?: string) =>
  books.sales
    .filter(sale => isPosted(sale) && sale.id !== exceptSale)
    .flatMap(sale => sale.lines.map(line => ({ sale, line })))
    .filter(({ line }) => !goodsId || line.goodsId === goodsId)
    .flatMap(({ sale, line }) => line.draws.map(draw => ({ sale, ...draw })))
    .filter(draw => draw.purchaseId === purchaseId)

export function leftOf(books: Books, purchase: Trade, goodsId: string, exceptSale?: string) {
  const bought = sumOf(
    purchase.lines.filter(line => line.goodsId === goodsId),
    line => line.weight,
  )
  return minus(bought, ...drawsOn(books, purchase.id, goodsId, exceptSale).map(({ weight }) => weight))
}

export function initialLeftOf(books: Books, goodsId: string, exceptSale?: string) {
  const goods = books.goods.find(({ id }) => id === goodsId)
  return minus(goods?.initialWeight, ...drawsOn(books, null, goodsId, exceptSale).map(({ weight }) => weight))
}

/** Goods that lie in a warehouse; what was there at the start lies in the one that came with the organisation. */
export interface Holding {
  goodsId: string
  storageId: string | null
  weight: number
  unitCost: number
}

export function holdingsOf(books: Books): Holding[] {
  const bought = books.purchases.filter(isPosted).flatMap(purchase =>
    [...new Set(purchase.lines.map(({ goodsId }) => goodsId))].map(goodsId => ({
      goodsId,
      storageId: purchase.storageId,
      weight: leftOf(books, purchase, goodsId),
      unitCost: unitCostOf(purchase, goodsId),
    })),
  )
  const initial = books.goods.map(({ id, initialUnitAmount }) => ({
    goodsId: id,
    storageId: books.storages[0]!.id,
    weight: initialLeftOf(books, id),
    unitCost: Number(initialUnitAmount ?? 0),
  }))
  return [...bought, ...initial].filter(({ weight }) => weight > 0)
}

export const stockWeight = (holdings: Holding[]) => sumOf(holdings, ({ weight }) => weight)
export const stockValue = (holdings: Holding[]) =>
  sumOf(holdings, ({ weight, unitCost }) => weight * unitCost)

export const costOfLine = (books: Books, line: Line) =>
  sumOf(line.draws, ({ purchaseId, weight }) => {
    const purchase = books.purchases.find(({ id }) => id === purchaseId)
    const goods = books.goods.find(({ id }) => id === line.goodsId)
    return (
      Number(weight) * (purchase ? unitCostOf(purchase, line.goodsId) : Number(goods?.initialUnitAmount ?? 0))
    )
  })

export const costOf = (books: Books, sale: Trade) => sumOf(sale.lines, line => costOfLine(books, line))

/** What is still to be paid for a trade. */
export function unsettledOf(books: Books, kind: 'salesOrder' | 'purchaseOrder', trade: Trade) {
  const settlements = kind === 'salesOrder' ? books.collections : books.payments
  const paid = settlements.filter(({ tradeId }) => tradeId === trade.id).map(({ amount }) => amount)
  return isPosted(trade) ? minus(amountDueOf(kind, trade), ...paid) : 0
}

export const customerDebt = (books: Books, customerId: string) =>
  add(
    books.customers.find(({ id }) => id === customerId)?.initialInfund,
    ...books.sales
      .filter(({ partnerId }) => partnerId === customerId)
      .map(sale => unsettledOf(books, 'salesOrder', sale)),
  )

export const supplierDebt = (books: Books, supplierId: string) =>
  add(
    books.suppliers.find(({ id }) => id === supplierId)?.initialPayment,
    ...books.purchases
      .filter(({ partnerId }) => partnerId === supplierId)
      .map(purchase => unsettledOf(books, 'purchaseOrder', purchase)),
  )
