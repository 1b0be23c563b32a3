/** The lists of the business tab, asked as their screens ask: a filter that is not sent, or under another name, finds too much. */
import { expect, it } from 'vitest'
import * as bills from '@/api/erp/bills'
import { collection, payment } from '@/pages/information/financial/kinds'
import { listOf } from '@/pages/information/financial/list'
import { emptyFilter, toRequest, type Filter } from '@/pages/information/lists/documentQuery'
import type { DocumentKind } from '@/pages/information/lists/documents'
import * as purchases from '@/pages/information/lists/purchases'
import * as sales from '@/pages/information/lists/sales'
import { adjustments } from '@/pages/information/store/revision/list'
import { done, startSandbox } from '../testing.ts'
import { tradeKinds } from './documentKinds.ts'
import { findTrade, type Settlement, type Trade } from './books.ts'
import { booksOf } from './state.ts'

type Document = Trade | Settlement

const lists: [Document['category'], DocumentKind][] = [
  ['sale', sales.spotSales],
  ['futuresSale', sales.futuresSales],
  ['salesReturn', sales.salesReturns],
  ['purchase', purchases.spotPurchases],
  ['futuresPurchase', purchases.futuresPurchases],
  ['purchaseReturn', purchases.purchaseReturns],
  ['adjustment', adjustments],
  ['payment', listOf(payment)],
  ['collection', listOf(collection)],
]

it.each(lists)('the list of every %s finds by day, and by each party', async (category, kind) => {
  const { state } = startSandbox('20001')
  const books = booksOf(state, '601')
  const documents = [...books.trades, ...books.settlements].filter(other => other.category === category)

  async function expectFound(filter: Partial<Filter>, fits: (document: Document) => boolean) {
    const query = { keyword: '', sortFlag: null, ...emptyFilter(kind), ...filter, isConfirmed: true }
    const result = await done(kind.load({ ...toRequest(kind, query), pageNum: 1, pageSize: 1000 }))
    const found = kind.rowsOf(result).map(row => kind.toCard(row).id)
    expect(found.toSorted()).toEqual(
      documents
        .filter(fits)
        .map(({ id }) => id)
        .toSorted(),
    )
  }

  const days = documents.map(({ orderDate }) => orderDate).toSorted()
  const [first, last] = [days[1]!, days.at(-2)!]
  expect(first < last).toBe(true)
  await expectFound({ dates: [first, last] }, ({ orderDate }) => first <= orderDate && orderDate <= last)

  /** An adjustment has the suppliers of the purchases that it corrects. */
  const partnersOf = (document: Document) =>
    document.category === 'adjustment'
      ? document.lines.flatMap(({ draws }) =>
          draws.map(({ purchaseId }) => findTrade(books, purchaseId)?.partnerId),
        )
      : [document.partnerId]
  for (const { label, field } of kind.parties) {
    const partiesOf = (document: Document) =>
      label === '业务员'
        ? [document.businessUserId]
        : label === '店仓'
          ? ['storageId' in document && document.storageId]
          : partnersOf(document)
    const party = documents.flatMap(partiesOf).find(Boolean) as string
    const chosen = { ...emptyFilter(kind).chosen, [field]: [party] }
    await expectFound({ chosen }, document => partiesOf(document).includes(party))
  }
})

it.each([
  ['collection', collection],
  ['payment', payment],
] as const)('a %s offers the documents that it settles, and no others', async (category, { billKinds }) => {
  const { state } = startSandbox('20001')
  const books = booksOf(state, '601')
  for (const partner of ['customer', 'supplier'] as const) {
    const offered: string[] = []
    for (const [orderCategory, orderType] of billKinds[partner]) {
      const { list } = await done(bills.list({ orderCategory, orderType, isEnd: 1, pageSize: 1000 }))
      offered.push(...list.map(({ orderId }) => findTrade(books, String(orderId))!.category))
    }
    const settled = Object.entries(tradeKinds).flatMap(([name, kind]) =>
      kind.settledBy === category && kind.partner === partner ? [name] : [],
    )
    expect([...new Set(offered)].toSorted()).toEqual(settled.toSorted())
  }
})
