import { expect, it } from 'vitest'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as futuresSale from '@/api/erp/futuresSale'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import { collection, payment } from '@/api/erp/settlement'
import { requestShapes } from '../requests/shapes.ts'
import { done, startSandbox } from '../testing.ts'
import { booksOf } from './state.ts'

/** What says how a document is saved, or comes back under another name. */
const notKept = [
  ['scenes', 'confirmTheSameNameFlag', 'totalCost', 'infundAmount', 'paymentAmount'],
  ['feeInfo', 'feeDetailInfo', 'cabinetNo', 'settledOrders', 'accountDtos'],
].flat()

it.each(
  Object.entries({
    purchase: purchaseOrder,
    purchaseReturn,
    sale: salesOrder,
    salesReturn,
    futuresPurchase,
    futuresSale,
    collection,
    payment,
  }),
)('the sandbox keeps every field that a %s is declared with', async (category, { load, save }) => {
  const { trades, settlements } = booksOf(startSandbox('20001').state, '601')
  const { id } = [...trades, ...settlements].findLast(document => document.category === category)!
  const kept = Object.keys((await done<object | null>(load(id)))!)
  const declared = Object.keys(requestShapes.calls[save.declaration.path]!.fields!)
  expect(declared.filter(name => !kept.includes(name) && !notKept.includes(name))).toEqual([])
})
