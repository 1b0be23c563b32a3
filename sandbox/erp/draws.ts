/** What the lines of a document must be before it counts. Whether the stock suffices is asked afterwards, for all kinds alike. */
import { nameOf } from '../dictionaries.ts'
import { Refusal } from '../router.ts'
import { findTrade, isPosted, tradesOf, type Books, type Draw, type Line, type Trade } from './books.ts'
import { describeProduct } from './descriptions.ts'
import type { TradeCategory } from './documentKinds.ts'
import { add, minus, showWeight, sumOf } from './figures.ts'
import { isOnTheWay } from './stages.ts'
import { keyOfLot, stockMovesOf, sumLots } from './stock.ts'

const refuseLine = (books: Books, { goodsId }: Line, reason: string) =>
  new Refusal(describeProduct(books, goodsId).goodsName + reason)

const isPriced = ({ weight, unitAmount }: Line) => Number(weight) > 0 && Number(unitAmount) > 0

function demandLines({ lines }: Trade) {
  if (!lines.length) throw new Refusal('请选择商品')
}

function demandDrawn(books: Books, trade: Trade, word: '销售' | '退货') {
  demandLines(trade)
  for (const line of trade.lines) {
    if (!isPriced(line)) throw new Refusal(`${word}数量或${word}单价未填写或为0`)
    if (!line.draws.length) throw refuseLine(books, line, '还未关联单据')
    if (
      line.draws.some(({ weight }) => weight < 0) ||
      sumOf(line.draws, ({ weight }) => weight) !== line.weight
    )
      throw refuseLine(books, line, `的${word}数量与调用数量不一致`)
  }
}

/** Every draw names goods that have lain in the document's warehouse. Returns what each finds there. */
function demandInWarehouse(books: Books, { lines, storageId }: Trade) {
  const lots = sumLots(stockMovesOf(books))
  const lotOf = ({ goodsId }: Line, { purchaseId }: Draw) =>
    lots.get(keyOfLot({ purchaseId, goodsId, storageId }))
  for (const line of lines)
    for (const draw of line.draws)
      if (!lotOf(line, draw))
        throw refuseLine(books, line, `的${draw.purchaseId ? '采购单' : '初始库存'}不在所选店仓`)
  return lotOf
}

const drawsOf = ({ lines }: Trade, goodsId: string) =>
  lines.filter(line => line.goodsId === goodsId).flatMap(({ draws }) => draws)

/** What a sale has taken out of each purchase and not got back yet. */
function returnableOf(books: Books, sale: Trade, goodsId: string) {
  const left = new Map<string | null, number>()
  for (const { purchaseId, weight } of drawsOf(sale, goodsId))
    left.set(purchaseId, add(left.get(purchaseId), weight))
  for (const salesReturn of tradesOf(books, 'salesReturn').filter(isPosted))
    for (const { purchaseId, saleId, weight } of drawsOf(salesReturn, goodsId))
      if (saleId === sale.id) left.set(purchaseId, minus(left.get(purchaseId), weight))
  return left
}

export const returnableWeightOf = (books: Books, sale: Trade, goodsId: string) =>
  add(...returnableOf(books, sale, goodsId).values())

/** What comes back from a sale goes to the purchases that the sale had taken it from, the first one first. */
function splitReturn(books: Books, trade: Trade) {
  const pools = new Map<string, Map<string | null, number>>()
  for (const line of trade.lines)
    line.draws = line.draws.flatMap(({ saleId, weight }) => {
      const sale = findTrade(books, saleId)
      const isSale = sale?.category === 'sale' || sale?.category === 'futuresSale'
      if (!isSale || !isPosted(sale) || sale.partnerId !== trade.partnerId)
        throw refuseLine(books, line, '的销售单不属于所选客户')
      if (isOnTheWay(books, sale)) throw refuseLine(books, line, '还未入库，无法退货')
      const key = `${saleId}/${line.goodsId}`
      const pool = pools.get(key) ?? returnableOf(books, sale, line.goodsId)
      pools.set(key, pool)
      const most = add(...pool.values())
      if (weight > most) throw refuseLine(books, line, `最多可退${showWeight(most)}kg`)
      let rest = weight
      return [...pool].flatMap(([purchaseId, left]) => {
        const taken = Math.min(rest, left)
        pool.set(purchaseId, minus(left, taken))
        rest = minus(rest, taken)
        return taken ? [{ purchaseId, saleId, weight: taken }] : []
      })
    })
}

/** Refuses lines that can't be posted, and completes the draws of those that can. `books` are without the document. */
export const prepareLines: Record<TradeCategory, (books: Books, trade: Trade) => void> = {
  purchase(_, trade) {
    demandLines(trade)
    if (trade.lines.some(line => Number(line.weight) < 0 || Number(line.unitAmount) < 0))
      throw new Refusal('数量和单价不能小于0')
    if (trade.amountDue <= 0 || !trade.lines.some(isPriced)) throw new Refusal('应付金额必须大于0')
  },
  futuresPurchase(_, trade) {
    demandLines(trade)
    if (!nameOf('goods_country', trade.contract?.country)) throw new Refusal('请选择期货来源')
    if (!trade.lines.every(isPriced)) throw new Refusal('商品必须填写进货数量和进货单价')
    const { currentRate, tariffRate, vatRate, depositAmount, finalPaymentAmount, tax } = trade.contract!
    if ([currentRate, tariffRate, vatRate, depositAmount, finalPaymentAmount, tax].some(value => value! < 0))
      throw new Refusal('汇率、税率和金额不能小于0')
    if (trade.amountDue <= 0) throw new Refusal('应付金额必须大于0')
  },
  purchaseReturn(books, trade) {
    // A return made from an order brings all its lines, also those with nothing left.
    trade.lines = trade.lines.filter(({ weight }) => weight)
    demandDrawn(books, trade, '退货')
    demandInWarehouse(books, trade)
    for (const line of trade.lines)
      if (
        line.draws.some(
          ({ purchaseId }) => purchaseId && findTrade(books, purchaseId)?.partnerId !== trade.partnerId,
        )
      )
        throw refuseLine(books, line, '的采购单不属于所选供应商')
  },
  sale(books, trade) {
    demandDrawn(books, trade, '销售')
    demandInWarehouse(books, trade)
  },
  futuresSale(books, trade) {
    const purchases = (trade.purchaseIds ?? []).map(id => findTrade(books, id))
    if (!purchases.length || !purchases.every(purchase => purchase?.contract && isPosted(purchase)))
      throw new Refusal('请关联期货采购单')
    demandDrawn(books, trade, '销售')
  },
  salesReturn(books, trade) {
    demandDrawn(books, trade, '退货')
    splitReturn(books, trade)
  },
  adjustment(books, trade) {
    if (!trade.lines.length) throw new Refusal('请添加单据')
    const lotOf = demandInWarehouse(books, trade)
    for (const line of trade.lines)
      for (const draw of line.draws) draw.weightBefore = lotOf(line, draw)?.weight
  },
}
