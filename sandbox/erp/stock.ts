/** The moves of stock that the posted documents yield. Every figure of stock, sales and purchases is read from them. */
import { findTrade, isPosted, tradesOf, type Books, type Trade } from './books.ts'
import { isPurchase, tradeKinds, type PartnerKind } from './documentKinds.ts'
import { add, minus, round, sumOf, times } from './figures.ts'

/** The goods of one purchase in one place. */
export interface Lot {
  /** Null for initial stock. */
  purchaseId: string | null
  goodsId: string
  /** Null while it is on the way. */
  storageId: string | null
}

export interface Holding extends Lot {
  weight: number
  /** What a kilogram cost, with its share of the purchase's discount, fees and taxes. */
  unitCost: number
}

/** Kilograms that come in, or with a negative weight leave. */
export interface StockMove extends Holding {
  /** Null for initial stock, whose date is empty: before every other. */
  trade: Trade | null
  date: string
  /** Its share of the document's amount due; negative in a return. */
  amount: number
}

export const keyOfLot = ({ purchaseId, goodsId, storageId }: Lot) => `${purchaseId}/${goodsId}/${storageId}`

/** Each line of a purchase and each draw of any other document, with shares that add up to the amount due. */
function partsOf(trade: Trade) {
  const parts = trade.lines.flatMap(({ goodsId, weight, unitAmount, draws }) =>
    (isPurchase(trade.category) ? [{ purchaseId: trade.id, weight: weight ?? 0 }] : draws).map(draw => ({
      goodsId,
      purchaseId: draw.purchaseId,
      weight: draw.weight,
      share: times(draw.weight, unitAmount),
    })),
  )
  const origin = sumOf(parts, ({ share }) => share)
  let rest = trade.amountDue
  for (const part of parts) {
    part.share = part === parts.at(-1) ? rest : round(origin && (trade.amountDue * part.share) / origin, 3)
    rest = minus(rest, part.share)
  }
  return parts
}

export function stockMovesOf(books: Books): StockMove[] {
  const posted = books.trades.filter(isPosted).map(trade => ({ trade, parts: partsOf(trade) }))
  const costs = new Map<string, number>()
  for (const { id, initialUnitAmount } of books.goods) costs.set(`null/${id}`, Number(initialUnitAmount ?? 0))
  for (const { trade, parts } of posted.filter(({ trade }) => isPurchase(trade.category)))
    for (const { goodsId } of parts) {
      const same = parts.filter(part => part.goodsId === goodsId)
      const weight = sumOf(same, part => part.weight)
      costs.set(`${trade.id}/${goodsId}`, weight && sumOf(same, part => part.share) / weight)
    }
  const costOf = (purchaseId: string | null, goodsId: string) => costs.get(`${purchaseId}/${goodsId}`) ?? 0

  // What was there at the start lies in the warehouse that came with the organisation.
  const initial = books.goods
    .filter(({ initialWeight }) => Number(initialWeight))
    .map(({ id, initialWeight }) => ({
      trade: null,
      date: '',
      purchaseId: null,
      goodsId: id,
      storageId: books.storages[0]!.id,
      weight: Number(initialWeight),
      unitCost: costOf(null, id),
      amount: 0,
    }))
  const traded = posted.flatMap(({ trade, parts }) => {
    const { stock, debt } = tradeKinds[trade.category]
    return parts.map(({ purchaseId, goodsId, weight, share }) => ({
      trade,
      date: trade.orderDate,
      purchaseId,
      goodsId,
      storageId: (trade.category === 'futuresSale' ? findTrade(books, purchaseId) : trade)?.storageId ?? null,
      weight: stock * weight,
      unitCost: costOf(purchaseId, goodsId),
      amount: debt * share,
    }))
  })
  return [...initial, ...traded]
}

/** What the moves leave of each lot, by its key; the empty ones too. */
export function sumLots(moves: StockMove[]) {
  const lots = new Map<string, Holding>()
  for (const { purchaseId, goodsId, storageId, weight, unitCost } of moves) {
    const key = keyOfLot({ purchaseId, goodsId, storageId })
    lots.set(key, { purchaseId, goodsId, storageId, unitCost, weight: add(lots.get(key)?.weight, weight) })
  }
  return lots
}

/** What is there now, in the warehouses and on the way. */
export const holdingsOf = (books: Books) =>
  [...sumLots(stockMovesOf(books)).values()].filter(({ weight }) => weight > 0)

/** The books as they would be without a document. */
export const without = (books: Books, id?: string): Books => ({
  ...books,
  trades: books.trades.filter(trade => trade.id !== id),
})

export const stockWeight = (holdings: Holding[]) => sumOf(holdings, ({ weight }) => weight)
export const stockValue = (holdings: Holding[]) =>
  sumOf(holdings, ({ weight, unitCost }) => weight * unitCost)

/** At the price that each goods was last sold for; at its cost, as long as nobody has bought any. */
export function marketValueOf(books: Books, holdings: Holding[]) {
  const sold = tradesOf(books, 'sale', 'futuresSale')
    .filter(isPosted)
    .toSorted((one, other) => one.orderDate.localeCompare(other.orderDate))
  const prices = new Map(
    sold.flatMap(({ lines }) => lines.map(({ goodsId, unitAmount }) => [goodsId, unitAmount])),
  )
  return sumOf(holdings, ({ goodsId, weight, unitCost }) => weight * (prices.get(goodsId) ?? unitCost))
}

/** The kilograms of those holdings that have all the given fields. */
export const weightIn = (holdings: Holding[], lot: Partial<Lot>) =>
  stockWeight(
    holdings.filter(holding => (Object.keys(lot) as (keyof Lot)[]).every(key => holding[key] === lot[key])),
  )

/** The moves of sales and their returns, or of purchases and theirs. */
export const movesWith = (moves: StockMove[], partner: PartnerKind) =>
  moves.filter(({ trade }) => trade && tradeKinds[trade.category].partner === partner)

/** What was sold, less what came back. */
export function sumSales(moves: StockMove[]) {
  const sold = movesWith(moves, 'customer')
  const amount = sumOf(sold, move => move.amount)
  const cost = minus(0, stockValue(sold))
  return { weight: minus(0, stockWeight(sold)), amount, cost, profit: minus(amount, cost) }
}

/** What was bought, less what went back. */
export function sumPurchases(moves: StockMove[]) {
  const bought = movesWith(moves, 'supplier')
  return { weight: stockWeight(bought), amount: sumOf(bought, move => move.amount) }
}
