/** The spot trade of a sample company, with its returns, its counts and its money. */
import { SettlementStatus } from '../../../src/api/erp/settlement.ts'
import type { Books, Line, Trade } from '../books.ts'
import { round, sumOf } from '../figures.ts'
import { timeOf } from '../../lists.ts'
import { traders } from './catalog.ts'
import { planContracts } from './contracts.ts'
import { writeSampleOffers } from './offers.ts'
import type { Files } from './pictures.ts'
import { createWriter, TODAY, type Offer, type Writer } from './writer.ts'

/** Kilograms that the company likes to have in its cold stores. */
const USUAL_STOCK = 190_000
/** Kilograms of each recent lot of a combination that stay unsold, so that combinations have stock too. */
const RESERVED_SETS = 1_250

const partnerOf = ({ partnerId, partnerName }: Trade) => ({ partnerId, partnerName })

const lineOf = ({ purchase, goodsId }: Offer, weight: number, unitAmount: number): Line => ({
  goodsId,
  weight,
  unitAmount,
  draws: [{ purchaseId: purchase.id, weight }],
})

const boughtFor = ({ purchase, goodsId }: Offer) =>
  purchase.lines.find(line => line.goodsId === goodsId)!.unitAmount!

/** One container of one or two cuts, paid some weeks later. */
function buy(
  { books, random, products, offers, write, settle, plan, priceOf, numberContainer }: Writer,
  day: number,
  first = products[Math.floor(day / 5) % products.length]!,
) {
  const supplier = random.choose(books.suppliers)
  const cuts = [...new Set([first, random.choose(products.slice(0, 4))])]
  const reservedOf = (goodsId: string) =>
    day > TODAY - 120 && books.packages.some(({ id }) => id === goodsId) ? RESERVED_SETS : 0
  const purchase = write(day, 'purchase', {
    partnerId: supplier.id,
    partnerName: supplier.supplierName,
    storageId: random.choose(books.storages.slice(1)).id,
    lines: cuts.map(goodsId => ({
      goodsId,
      weight: Math.round(random.between(950, 1080) / cuts.length) * 25 + reservedOf(goodsId),
      unitAmount: round(priceOf(goodsId, day) * random.between(0.97, 1.02), 2),
      draws: [],
    })),
    cntrNo: numberContainer(),
    fees: [
      { feeType: '清关费', fee: 3200 },
      { feeType: '港杂费', fee: Math.round(random.between(15, 24)) * 100 },
    ],
  })
  for (const { goodsId, weight } of purchase.lines)
    offers.push({ purchase, goodsId, left: weight! - reservedOf(goodsId) })
  plan(day + 25, later => settle(later, [purchase]))
}

/** One or two cuts out of one warehouse; the older containers go first. */
function sell(writer: Writer, day: number, rest: Partial<Trade> = {}) {
  const { books, random, photos, offers, write, priceOf } = writer
  const held = offers.filter(({ left }) => left > 0)
  if (!held.length) return undefined
  const first = held[Math.floor(random.next() ** 1.5 * held.length)]!
  const second = random.choose(held.filter(({ purchase }) => purchase.storageId === first.purchase.storageId))
  const sources = second.goodsId === first.goodsId || random.next() < 0.4 ? [first] : [first, second]
  const lines = sources.map(offer => {
    const weight = Math.min(offer.left, Math.round(random.between(40, 240)) * 25)
    offer.left -= weight
    return lineOf(offer, weight, round(priceOf(offer.goodsId, day) * random.between(1.03, 1.09), 1))
  })
  const customer = random.choose(books.customers)
  const sale = write(day, 'sale', {
    partnerId: customer.id,
    partnerName: customer.customerName,
    storageId: first.purchase.storageId,
    lines,
    cntrNo: [...new Set(sources.map(({ purchase }) => purchase.cntrNo))].join(','),
    fees: random.next() < 0.3 ? [{ feeType: '装卸费', fee: 260 }] : [],
    ...rest,
  })
  if (day % 3 === 0) sale.attachments = photos.map(file => ({ ...file, createdTime: timeOf(sale.createdAt) }))
  return sale
}

/** A few cartons of the sale come back. */
function takeBack({ offers, write, settle, plan }: Writer, day: number, sale: Trade) {
  const { goodsId, unitAmount, draws } = sale.lines[0]!
  const offer = offers.find(offer => offer.purchase.id === draws[0]!.purchaseId && offer.goodsId === goodsId)!
  const weight = Math.min(draws[0]!.weight, 75 + (day % 7) * 25)
  offer.left += weight
  const back = write(day, 'salesReturn', {
    ...partnerOf(sale),
    storageId: sale.storageId,
    cntrNo: offer.purchase.cntrNo,
    lines: [
      { goodsId, weight, unitAmount, draws: [{ purchaseId: offer.purchase.id, saleId: sale.id, weight }] },
    ],
    memo: day % 2 ? '外箱破损，客户拒收' : '规格不符，同意退回',
  })
  plan(day + 20, later => settle(later, [back]))
}

/** The spot goods that were bought last, of which there is still plenty. */
const findFresh = ({ offers }: Writer) =>
  offers.findLast(({ purchase, left }) => !purchase.contract && left > 1000)!

function sendBack(writer: Writer, day: number) {
  const offer = findFresh(writer)
  const { purchase } = offer
  const weight = 200 + (day % 5) * 100
  offer.left -= weight
  const back = writer.write(day, 'purchaseReturn', {
    ...partnerOf(purchase),
    storageId: purchase.storageId,
    cntrNo: purchase.cntrNo,
    lines: [lineOf(offer, weight, boughtFor(offer))],
    memo: '抽检含脂率偏高，退回供应商',
  })
  writer.plan(day + 20, later => writer.settle(later, [back]))
}

function count(writer: Writer, day: number) {
  const offer = findFresh(writer)
  const weight = day % 4 ? -25 * (1 + (day % 3)) : 25
  const line = lineOf(offer, weight, boughtFor(offer))
  line.draws[0]!.weightBefore = offer.left
  offer.left += weight
  const memo = weight < 0 ? '月度盘点，短少' : '月度盘点，多出一件'
  writer.write(day, 'adjustment', {
    partnerId: null,
    partnerName: '',
    storageId: offer.purchase.storageId,
    lines: [line],
    memo,
  })
}

function planSpotTrade(writer: Writer) {
  const { books, random, offers, plan, settle } = writer
  let unpaid: { sale: Trade; day: number }[] = []

  /** Each customer has a day in the week, and then pays all that is three weeks old; a big sale gets a part earlier. */
  function collect(day: number) {
    for (const { id } of books.customers.filter((_, index) => index % 7 === day % 7)) {
      const due = unpaid.filter(entry => entry.sale.partnerId === id && entry.day + 21 <= day)
      unpaid = unpaid.filter(entry => !due.includes(entry))
      if (due.length)
        settle(
          day,
          due.map(({ sale }) => sale),
        )
    }
    for (const { sale } of unpaid.filter(entry => entry.day + 12 === day && entry.sale.amountDue > 400_000))
      settle(day, [sale], 200_000)
  }

  function trade(day: number) {
    const stock = sumOf(offers, ({ left }) => left)
    if (day % 5 === 1 && stock < USUAL_STOCK * 1.2) buy(writer, day)
    const sales =
      day === TODAY ? 2 : Math.round(random.between(0, 2.2) * Math.min(1, stock / USUAL_STOCK + 0.1))
    for (let index = 0; index < sales; index++) {
      const sale = sell(writer, day)
      if (!sale) continue
      unpaid.push({ sale, day })
      if (index === 0 && day % 13 === 0 && day < TODAY - 8)
        plan(day + 3, later => takeBack(writer, later, sale))
    }
    collect(day)
  }

  for (let day = 1; day <= TODAY; day++) plan(day, trade)
  for (let day = TODAY - 6; day > 30; day -= 45) plan(day, later => sendBack(writer, later))
  for (let day = TODAY - 4; day > 30; day -= 30) plan(day, later => count(writer, later))
  plan(TODAY - 2, day => takeBack(writer, day, unpaid.at(-8)!.sale))
  plan(TODAY - 3, day =>
    settle(day, [unpaid[0]!.sale], Infinity, {
      status: SettlementStatus.reversed,
      reversedOn: writer.dateOf(day + 1),
      memo: '账户选错，红冲',
    }),
  )
  plan(TODAY, day => sell(writer, day, { postedAt: null, memo: '客户待确认提货时间' }))
  // The newest container is still whole and unpaid, so that it can be changed, sent back or deleted.
  plan(TODAY, day => buy(writer, day, books.goods.at(-1)!.id))
}

function planAdvances({ books, plan, writeSettlement }: Writer) {
  const { id: customerId, customerName } = books.customers[2]!
  const { id: supplierId, supplierName } = books.suppliers[1]!
  const customer = { partnerId: customerId, partnerName: customerName, isCustomer: true }
  const supplier = { partnerId: supplierId, partnerName: supplierName, isCustomer: false }
  plan(TODAY - 9, day =>
    writeSettlement(day, 'collection', { ...customer, totalAmount: 50_000, memo: '下月订货预付款' }),
  )
  plan(TODAY - 7, day =>
    writeSettlement(day, 'payment', { ...supplier, totalAmount: 80_000, memo: '锁价预付款' }),
  )
  plan(TODAY - 1, day =>
    writeSettlement(day, 'payment', { ...supplier, totalAmount: 30_000, status: SettlementStatus.draft }),
  )
}

/** Fills the books of a sample company with a good year of trade that ends today. */
export function writeSampleTrade(books: Books, now: number, files: Files) {
  const categories = traders[books.groupId]
  if (!categories) return
  const writer = createWriter(books, now, files, categories)
  planSpotTrade(writer)
  planContracts(writer)
  planAdvances(writer)
  writer.run()
  writeSampleOffers(books, now)
}
