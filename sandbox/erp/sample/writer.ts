/** Writes sample documents straight into the books, day by day. A test holds them to the rules of real ones. */
import dayjs from 'dayjs'
import { SettlementStatus } from '../../../src/api/erp/settlement.ts'
import { DAY_MS, HOUR_MS } from '../../durations.ts'
import { people } from '../../people.ts'
import { createRandom } from '../../random.ts'
import { computeAmountDue } from '../amounts.ts'
import {
  recordOperation,
  stampDocument,
  type Books,
  type DocumentHead,
  type Settlement,
  type Trade,
} from '../books.ts'
import { tradeKinds, type SettlementCategory, type TradeCategory } from '../documentKinds.ts'
import { minus, round, sumOf } from '../figures.ts'
import { dayOf } from '../../lists.ts'
import { containerOwners } from './catalog.ts'
import { keepPhotos, type Files } from './pictures.ts'
import { writeRegisters } from './registers.ts'

/** The days of the books are counted from their first one. */
export const TODAY = 400

/** Goods of one purchase that lie in a warehouse and are still for sale. */
export interface Offer {
  purchase: Trade
  goodsId: string
  left: number
}

export function createWriter(books: Books, now: number, files: Files, categories: string[]) {
  const random = createRandom(Number(books.groupId) * 7919)
  const staff = people.filter(({ groupId }) => groupId === books.groupId)
  const start = dayjs(now).startOf('day').subtract(TODAY, 'day')
  const photos = keepPhotos(files)
  const prices = writeRegisters(books, +start, categories, photos)
  const agenda = Array.from({ length: TODAY + 1 }, (): (() => void)[] => [])
  const openAmounts = new Map<Trade, number>()
  const banks = books.accounts
    .filter(({ isBuiltIn }) => !isBuiltIn)
    .map(({ id, initAmount }) => ({ id, balance: Number(initAmount) }))
  let clock = +start

  /** Each document is written a while after the one before; today's before the present moment. */
  function tick(day: number) {
    const midnight = +start.add(day, 'day')
    clock = Math.max(clock, midnight + 8.5 * HOUR_MS) + random.between(5, 70) * 60_000
    return Math.round(day < TODAY ? clock : midnight + ((clock - midnight) / DAY_MS) * (now - midnight))
  }

  function writeHead(day: number, category: TradeCategory | SettlementCategory, isDraft: boolean) {
    const at = tick(day)
    const { userId, nickName } = random.choose(staff)
    const stamped = stampDocument(books, category, at)
    recordOperation(books, stamped.id, isDraft ? '保存草稿' : '过账单据', nickName, at)
    return {
      ...stamped,
      orderDate: dayOf(at),
      businessUserId: userId,
      businessUserName: nickName,
      attachments: [],
      memo: '',
    }
  }

  type Partner = Pick<DocumentHead, 'partnerId' | 'partnerName'>

  function write(
    day: number,
    category: TradeCategory,
    fields: Partner & Pick<Trade, 'storageId' | 'lines'> & Partial<Trade>,
  ) {
    const head = writeHead(day, category, fields.postedAt === null)
    const blank = { cntrNo: '', discount: null, amountOff: null, fees: [], amountDue: 0 }
    const trade: Trade = { ...head, ...blank, category, postedAt: head.createdAt, ...fields }
    trade.amountDue = computeAmountDue(category, trade)
    books.trades.push(trade)
    openAmounts.set(trade, trade.amountDue)
    return trade
  }

  function writeSettlement(
    day: number,
    category: SettlementCategory,
    fields: Partner & Pick<Settlement, 'isCustomer' | 'totalAmount'> & Partial<Settlement>,
  ) {
    const { totalAmount, amountOff = 0, lines = [] } = fields
    const paid = minus(totalAmount, amountOff)
    // Small sums come in by phone.
    const phone = category === 'collection' && paid > 20_000 && random.next() < 0.15 ? 5000 : 0
    // The fuller bank account pays, and the emptier one receives.
    const sign = category === 'collection' ? 1 : -1
    const bank = banks.toSorted((one, other) => sign * (one.balance - other.balance))[0]!
    bank.balance += sign * paid
    const accounts = [
      { accountId: bank.id, amount: minus(paid, phone) },
      { accountId: random.choose(books.accounts.filter(({ isBuiltIn }) => isBuiltIn)).id, amount: phone },
    ]
    books.settlements.push({
      ...writeHead(day, category, fields.status === SettlementStatus.draft),
      category,
      status: SettlementStatus.posted,
      isOrderRel: lines.length > 0,
      lines,
      dueAmount: sumOf(lines, line => line.openAmount),
      accounts: accounts.filter(({ amount }) => amount),
      amountOff,
      ...fields,
    })
  }

  /** Pays what is open on documents of one counterparty, or at most `most` of each. */
  function settle(day: number, trades: Trade[], most = Infinity, fields: Partial<Settlement> = {}) {
    const { category, partnerId, partnerName } = trades[0]!
    const { settledBy, partner } = tradeKinds[category]
    const lines = trades.map(trade => {
      const openAmount = openAmounts.get(trade)!
      const amount = Math.min(openAmount, round(most, 2))
      if (!fields.status) openAmounts.set(trade, minus(openAmount, amount))
      return {
        tradeId: trade.id,
        category: trade.category,
        orderNo: trade.orderNo,
        orderDate: trade.orderDate,
        openAmount,
        amount,
      }
    })
    const totalAmount = sumOf(lines, line => line.amount)
    // Now and then the odd yuan are let off.
    const amountOff = random.next() < 0.12 ? round(totalAmount % 100, 3) : 0
    writeSettlement(day, settledBy!, {
      partnerId,
      partnerName,
      isCustomer: partner === 'customer',
      lines,
      totalAmount,
      amountOff,
      ...fields,
    })
  }

  return {
    books,
    files,
    random,
    photos,
    products: [...prices.keys()],
    offers: [] as Offer[],
    write,
    writeSettlement,
    settle,
    /** What a kilogram is bought for: dearer in winter. */
    priceOf: (goodsId: string, day: number) =>
      prices.get(goodsId)! * (1 + 0.035 * Math.sin((day - TODAY) / 58)),
    dateOf: (day: number) => dayOf(+start.add(day, 'day')),
    numberContainer: () =>
      random.choose(containerOwners) + String(Math.floor(random.between(1_000_000, 9_999_999))),
    /** Does something on a day, unless that is still to come. */
    plan: (day: number, deed: (day: number) => void) => void agenda[day]?.push(() => deed(day)),
    run() {
      for (const deeds of agenda) for (const deed of deeds) deed()
    },
  }
}

export type Writer = ReturnType<typeof createWriter>
