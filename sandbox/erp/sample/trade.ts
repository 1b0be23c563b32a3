import dayjs from 'dayjs'
import type { AttachmentFile } from '../../../src/api/erp/shared.ts'
import { people } from '../../people.ts'
import { numberEntry, stamp, type Books, type Line, type Settlement, type Trade } from '../books.ts'
import { dayOf, timeOf } from '../lists.ts'
import { amountDueOf } from '../stock.ts'
import { containerOwners, traders } from './catalog.ts'
import { writeRegisters } from './registers.ts'

/** How far back the books go, and after how many days everybody has paid. */
const DAYS = 120
const TERM = 30

/** The same numbers for the same seed, so that every start shows the same trade. */
function createRandom(seed: number) {
  let state = seed
  const next = () => {
    state = (state * 48271) % 2147483647
    return state / 2147483647
  }
  const between = (from: number, to: number) => from + next() * (to - from)
  const choose = <T>(list: readonly T[]) => list[Math.floor(next() * list.length)]!
  return { next, between, choose }
}

/** Fills the books of a sample company with a few months of trade that ends today. */
export function writeSampleTrade(books: Books, now: number, pictures: AttachmentFile[]) {
  const categories = traders[books.groupId]
  if (!categories) return
  const random = createRandom(Number(books.groupId) * 7919)
  const staff = people.filter(({ groupId }) => groupId === books.groupId)
  const start = dayjs(now).startOf('day').subtract(DAYS, 'day')
  /** A moment of that day's business hours that has passed already. */
  const timeOn = (day: number) => Math.min(now, +start.add(day, 'day') + random.between(9, 17) * 3_600_000)
  const prices = writeRegisters(books, +start, categories, pictures)
  /** What the containers still hold, cut by cut. */
  const stock: { purchase: Trade; goodsId: string; cost: number; left: number }[] = []

  function write(
    rows: Trade[],
    day: number,
    trade: Pick<Trade, 'partnerId' | 'partnerName' | 'storageId' | 'lines'> & Partial<Trade>,
  ) {
    const at = timeOn(day)
    const businessUser = random.choose(staff)
    const written: Trade = {
      ...stamp(books, at),
      orderNo: `${rows === books.sales ? 'XS' : 'JH'}${dayOf(at).replaceAll('-', '')}${String(books.next()).padStart(4, '0')}`,
      status: DAYS - day > TERM ? 30 : 20,
      cntrNo: '',
      discount: null,
      amountOff: null,
      fees: [],
      orderDate: dayOf(at),
      businessUserId: businessUser.userId,
      businessUserName: businessUser.nickName,
      attachments: rows.length % 3 ? [] : pictures.map(file => ({ ...file, createdTime: timeOf(at) })),
      memo: '',
      ...trade,
    }
    rows.push(written)
    books.operations.unshift({
      documentId: written.id,
      operationTypeDesc: written.status === 10 ? '保存草稿' : '过账单据',
      lastOperator: businessUser.nickName,
      updateTime: timeOf(at),
    })
    if (written.status === 30) settle(written, day)
    return written
  }

  function settle(trade: Trade, day: number) {
    const isSale = books.sales.includes(trade)
    const settlement: Settlement = {
      ...stamp(books, timeOn(Math.min(DAYS, day + TERM - 5))),
      orderNo: numberEntry(books, isSale ? 'SK' : 'FK'),
      tradeId: trade.id,
      partnerId: trade.partnerId ?? '',
      accountId: books.accounts.at(-1)!.id,
      amount: amountDueOf(isSale ? 'salesOrder' : 'purchaseOrder', trade),
    }
    ;(isSale ? books.collections : books.payments).push(settlement)
  }

  /** One container of one or two cuts. */
  function buy(day: number) {
    const supplier = random.choose(books.suppliers)
    const products = [...new Set([random.choose([...prices.keys()]), random.choose([...prices.keys()])])]
    const lines = products.map(goodsId => ({
      goodsId,
      weight: Math.round(random.between(950, 1080) / products.length) * 25,
      unitAmount: Number((prices.get(goodsId)! * random.between(0.95, 1.03)).toFixed(2)),
      draws: [],
    }))
    const purchase = write(books.purchases, day, {
      partnerId: supplier.id,
      partnerName: supplier.supplierName,
      storageId: random.choose(books.storages.slice(1)).id,
      lines,
      cntrNo: random.choose(containerOwners) + String(Math.floor(random.between(1_000_000, 9_999_999))),
      fees: [
        { feeType: '清关费', fee: 3200 },
        { feeType: '港杂费', fee: Math.round(random.between(15, 24)) * 100 },
      ],
    })
    for (const { goodsId, weight, unitAmount } of lines)
      stock.push({ purchase, goodsId, cost: unitAmount, left: weight })
  }

  /** One or two cuts out of one warehouse, each from a container that still holds some. */
  function sell(day: number, rest: Partial<Trade> = {}) {
    const held = stock.filter(({ left }) => left >= 500)
    if (!held.length) return
    const first = random.choose(held)
    const second = random.choose(
      held.filter(({ purchase }) => purchase.storageId === first.purchase.storageId),
    )
    const sources = second.goodsId === first.goodsId ? [first] : [first, second]
    const lines = sources.map((source): Line => {
      const { purchase, goodsId, cost, left } = source
      const weight = Math.min(left, Math.round(random.between(20, 200)) * 25)
      source.left -= weight
      const unitAmount = Number((cost * random.between(1.03, 1.09)).toFixed(1))
      return { goodsId, weight, unitAmount, draws: [{ purchaseId: purchase.id, weight }] }
    })
    const customer = random.choose(books.customers)
    write(books.sales, day, {
      partnerId: customer.id,
      partnerName: customer.customerName,
      storageId: first.purchase.storageId,
      lines,
      cntrNo: [...new Set(sources.map(({ purchase }) => purchase.cntrNo))].join(','),
      fees: random.next() < 0.3 ? [{ feeType: '装卸费', fee: 260 }] : [],
      ...rest,
    })
  }

  for (let day = 0; day <= DAYS; day++) {
    if (day % 4 === 0) buy(day)
    if (day > 4 && random.next() < 0.75) sell(day)
  }
  sell(DAYS)
  sell(DAYS, { status: 10, memo: '客户待确认提货时间' })
}
