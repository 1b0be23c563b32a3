/** The books balance, whatever is done to them. */
import { Decimal } from 'decimal.js'
import fc from 'fast-check'
import { expect, it } from 'vitest'
import type { ApiEnvelope } from '@/api/envelope'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as futuresSale from '@/api/erp/futuresSale'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import * as settlementApi from '@/api/erp/settlement'
import type { DocumentReply } from '@/api/erp/shared'
import { createState } from '../state.ts'
import { NOON } from '../testing.ts'
import { isPosted, tradesOf, type Books, type Trade } from './books.ts'
import { tradeKinds, type TradeCategory } from './documentKinds.ts'
import { cashMovesOf, debtMovesOf, openAmountOf, sumAmounts } from './money.ts'
import { traders } from './sample/catalog.ts'
import { booksOf } from './state.ts'
import { stockMovesOf, sumLots, weightIn } from './stock.ts'
import { openCompany, type Company } from './testing.ts'
import type { SaveRequest } from './trades.ts'

const total = (values: (Decimal.Value | null | undefined)[]) =>
  Decimal.sum(0, ...values.map(value => value || 0)).toNumber() || 0

/** Counts everything again from the documents themselves, in exact decimals and without the moves. */
function expectBalanced(books: Books) {
  const trades = books.trades.filter(isPosted)
  const settlements = books.settlements.filter(({ status }) => status === 20)
  const moves = stockMovesOf(books)
  expect([...sumLots(moves).values()].filter(({ weight }) => weight < 0)).toEqual([])

  const products = [...books.goods, ...books.packages]
  const signed = (trade: Trade, value: number | null) =>
    ['sale', 'futuresSale', 'purchaseReturn'].includes(trade.category) ? -value! : value
  expect(products.map(({ id }) => weightIn(moves, { goodsId: id }))).toEqual(
    products.map(({ id, initialWeight }) =>
      total([
        initialWeight,
        ...trades.flatMap(trade =>
          trade.lines.filter(line => line.goodsId === id).map(line => signed(trade, line.weight)),
        ),
      ]),
    ),
  )

  const debts = debtMovesOf(books)
  const partners = [
    ...books.customers.map(({ id, initialInfund }) => ({ id, opening: initialInfund, lowers: 'collection' })),
    ...books.suppliers.map(({ id, initialPayment }) => ({ id, opening: initialPayment, lowers: 'payment' })),
  ]
  expect(partners.map(({ id }) => sumAmounts(debts.filter(move => move.partnerId === id)))).toEqual(
    partners.map(({ id, opening, lowers }) =>
      total([
        opening,
        ...trades
          .filter(row => row.partnerId === id)
          .map(row => (row.category.endsWith('Return') ? -row.amountDue : row.amountDue)),
        ...settlements
          .filter(row => row.partnerId === id)
          .map(
            row =>
              (row.category === lowers ? -1 : 1) *
              total([row.amountOff, ...row.accounts.map(share => share.amount)]),
          ),
      ]),
    ),
  )

  const cash = cashMovesOf(books)
  expect(books.accounts.map(({ id }) => sumAmounts(cash.filter(move => move.accountId === id)))).toEqual(
    books.accounts.map(({ id, initAmount }) =>
      total([
        initAmount,
        ...settlements.flatMap(row =>
          row.accounts
            .filter(share => share.accountId === id)
            .map(({ amount }) => (row.category === 'payment' ? -amount : amount)),
        ),
      ]),
    ),
  )

  // Nothing is paid or taken back beyond what a document holds, and nothing rests on one that has gone.
  expect(trades.filter(trade => openAmountOf(books, trade) < 0)).toEqual([])
  const draws = trades.flatMap(trade =>
    trade.lines.flatMap(({ goodsId, draws }) => draws.map(draw => ({ ...draw, goodsId, tradeId: trade.id }))),
  )
  const returnedTooMuch = draws.filter(({ saleId, goodsId, purchaseId }) => {
    const same = saleId
      ? draws.filter(draw => draw.goodsId === goodsId && draw.purchaseId === purchaseId)
      : []
    return (
      total(
        same.map(draw => (draw.tradeId === saleId ? draw.weight : draw.saleId === saleId ? -draw.weight : 0)),
      ) < 0
    )
  })
  expect(returnedTooMuch).toEqual([])
  const ids = new Set(trades.map(({ id }) => id))
  const named = [
    ...draws.flatMap(draw => [draw.purchaseId, draw.saleId]),
    ...settlements.flatMap(row => row.lines.map(line => line.tradeId)),
  ]
  expect(named.filter(id => id && !ids.has(id))).toEqual([])
}

const categories = Object.keys(tradeKinds) as TradeCategory[]
const deeds = [
  'post',
  'post',
  'post',
  'post',
  'draft',
  'change',
  'change',
  'supplement',
  'move',
  'delete',
  'settle',
  'settle',
  'resettle',
  'reverse',
  'unsettle',
] as const

/** `target` and `source` count through whatever documents there are by then. */
const step = fc.record({
  deed: fc.constantFrom(...deeds),
  category: fc.constantFrom(...categories),
  target: fc.nat(11),
  source: fc.nat(11),
  side: fc.constantFrom(0 as const, 0 as const, 0 as const, 1 as const),
  weight: fc.integer({ min: 1, max: 600 }).map(tenths => tenths / 10),
  price: fc.integer({ min: 100, max: 9000 }).map(fen => fen / 100),
  isStale: fc.integer({ min: 0, max: 9 }).map(chance => chance === 9),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never
type Answer = Promise<ApiEnvelope<DocumentReply | null>> | undefined

const pick = <T>(rows: T[], index: number) => rows[index % rows.length]

function write(
  us: Company,
  category: TradeCategory,
  { source, side, weight, price }: Step,
  request: SaveRequest,
): Answer {
  const from = (...kinds: TradeCategory[]) => pick(tradesOf(us.books, ...kinds), source)
  const origin =
    category === 'salesReturn'
      ? from('sale', 'futuresSale')
      : category === 'futuresSale'
        ? from('futuresPurchase')
        : from('purchase', 'futuresPurchase')
  const goodsId = origin?.lines[0]?.goodsId ?? us.goodsIds[1]
  const storageId = side ? us.storageIds[1] : us.storageIds[0]
  const rest = {
    ...request,
    storageId,
    orderDiscount: side ? '0.97' : null,
    feeInfo: [{ feeType: '运费', fee: 0.1 }],
  }
  const line = us.drawn(price, [[origin?.id ?? null, weight]], goodsId)
  const writers: Record<TradeCategory, () => Answer> = {
    purchase: () =>
      purchaseOrder.save({ ...us.purchase(weight * 4, price, pick(us.goodsIds, source)), ...rest }),
    futuresPurchase: () =>
      futuresPurchase.save({ ...us.contract(weight * 4, price, pick(us.goodsIds, source)), ...request }),
    purchaseReturn: () => purchaseReturn.save({ ...us.toSupplier(line), ...rest }),
    sale: () => salesOrder.save({ ...us.toCustomer(line), ...rest }),
    futuresSale: () =>
      origin && futuresSale.save({ ...us.saleAhead(origin.id, weight, price, goodsId), ...rest }),
    salesReturn: () =>
      origin &&
      salesReturn.save({
        ...us.toCustomer(us.drawn(price, [[origin.id, Math.ceil(weight / 2)]], goodsId)),
        ...rest,
      }),
    adjustment: () =>
      origin && us.adjust(origin.id, source % 2 ? weight : -weight, { ...request, goodsId, storageId }),
  }
  return writers[category]()
}

function play(us: Company, move: Step): Answer {
  const { deed, target, source, side, weight, isStale } = move
  const keyOf = ({ id, version }: { id: string; version: number }) => ({
    id,
    version: isStale ? version - 1 : version,
  })
  if (deed === 'post' || deed === 'draft')
    return write(us, move.category, move, { scenes: deed === 'post' ? 2 : 1 })

  const money = pick(us.books.settlements, target)
  if (deed === 'reverse') return money && settlementApi[money.category].reverse(keyOf(money))
  if (deed === 'unsettle')
    return money && settlementApi[money.category].remove({ deletedDtos: [keyOf(money)] })

  const kinds: Partial<Record<Step['deed'], TradeCategory[]>> = {
    supplement: ['futuresPurchase', 'futuresSale'],
    move: ['futuresPurchase'],
  }
  const trade = pick(tradesOf(us.books, ...(kinds[deed] ?? categories)), target)
  if (!trade) return undefined
  const { category } = trade
  if (deed === 'move')
    return us.moveTo(trade.id, source % 3 ? 80 : 40, us.storageIds[side], keyOf(trade).version)
  if (deed === 'supplement') return write(us, category, move, { ...keyOf(trade), scenes: 6 })
  if (deed === 'change')
    return write(us, category, move, { ...keyOf(trade), scenes: isPosted(trade) ? 5 : 4 })
  if (deed === 'delete') {
    const adjustment = { remove: us.removeAdjustment }
    const apis = {
      purchase: purchaseOrder,
      sale: salesOrder,
      futuresPurchase,
      futuresSale,
      purchaseReturn,
      salesReturn,
      adjustment,
    }
    return apis[category].remove({ ...keyOf(trade), scenes: isPosted(trade) ? 2 : 1 })
  }

  // In full, or a part that may be more than is open; with 5 more as an advance.
  const api = settlementApi[tradeKinds[category].settledBy ?? 'payment']
  const amount = side ? openAmountOf(us.books, trade) : Math.round(weight * 100) / 10
  const record = us.settlement(trade.partnerId ?? us.supplierIds[1], total([amount, 5]), {
    [trade.id]: amount,
  })
  const split = {
    accountDtos: [
      { accountId: us.bank, amount },
      { accountId: us.cash, amount: 4.9 },
    ],
    amountOff: 0.1,
  }
  return api.save({ ...record, ...split, ...(deed === 'resettle' && money && keyOf(money)) })
}

it(
  'stock, debts and accounts agree with the documents after each of some thousand operations',
  { timeout: 120_000 },
  async () => {
    const accepted = new Set<string>()
    await fc.assert(
      fc.asyncProperty(fc.array(step, { maxLength: 150, size: 'max' }), async steps => {
        const us = await openCompany()
        for (const move of steps) {
          const before = JSON.stringify(us.books)
          const answer = await play(us, move)
          if (!answer) continue
          if (answer.code !== 200 || answer.result?.hasError) expect(JSON.stringify(us.books)).toBe(before)
          else accepted.add(move.deed === 'post' ? move.category : move.deed)
          expectBalanced(us.books)
        }
      }),
      { seed: 20_250_618, numRuns: 40 },
    )
    // A story in which everything is refused proves nothing.
    expect(accepted).toEqual(new Set([...categories, ...deeds.filter(deed => deed !== 'post')]))
  },
)

it.each(Object.keys(traders))('the sample trade of company %s balances, too', groupId => {
  const books = booksOf(
    createState(() => NOON),
    groupId,
  )
  expectBalanced(books)
  expect(new Set(books.trades.map(({ category }) => category))).toEqual(new Set(categories))
  const cash = cashMovesOf(books)
  expect(
    books.accounts.filter(({ id }) => sumAmounts(cash.filter(move => move.accountId === id)) < 0),
  ).toEqual([])
})
