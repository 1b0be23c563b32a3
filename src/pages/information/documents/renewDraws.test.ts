/*
 * Checks that what a document can still draw is counted anew when others have bought, sold or
 * returned meanwhile. Each test opens a sandbox company, saves documents in the role of
 * colleagues, and then compares the remaining weights. Some go through a whole form and its
 * submit, others call `renewDraws` or `renewRests` directly.
 */
import { expect, it, vi } from 'vitest'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturns from '@/api/erp/purchaseReturn'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturns from '@/api/erp/salesReturn'
import { DrawScenes } from '@/api/erp/sourceDocuments'
import { onPage, settled } from '../../../../testing/page'
import { useMenu } from '@/store/modules/menu'
import { openCompany, saved } from '../../../../sandbox/erp/testing'
import { purchaseReturn } from './purchaseForms'
import { renewDraws, renewRests } from './renewDraws'
import { salesReturn, spotSale } from './salesForms'
import { useDocumentForm } from './useDocumentForm'

// Says yes to each question but the one titled 内容已有变化. Refusing that one lets the tests read the
// renewed figures from the form afterwards.
vi.mock('@/hooks/useConfirm', () => ({
  useConfirm: () => async (asked: { title?: string }) => asked.title !== '内容已有变化',
}))

it('a return made from an order says what a colleague’s return has left', async () => {
  const us = await openCompany()
  const bought = await saved(purchaseOrder.save(us.purchase(100, 40)))
  const sold = await saved(salesOrder.save(us.toCustomer(us.drawn(50, [[bought, 60]]))))
  const open = (useIt: () => { data: object }, query: Record<string, string>) =>
    onPage(useIt, query)[0] as any
  // Both forms open before the colleague's returns are saved, so they start from figures that are
  // about to be outdated.
  const forms = [
    open(() => useDocumentForm(salesReturn), { id: sold, isReturn: 'invoice' }),
    open(() => useDocumentForm(purchaseReturn), { id: bought, pageType: 'invoice' }),
  ]
  // The forms must have finished loading here; otherwise they might already read the later
  // figures.
  await settled()
  await saved(salesReturns.save(us.toCustomer(us.drawn(50, [[sold, 20]])) as never))
  await saved(purchaseReturns.save(us.toSupplier(us.drawn(40, [[bought, 35]])) as never))
  const rests = []
  for (const form of forms) {
    form.data.orderBusinessUserId = us.toCustomer().orderBusinessUserId
    await form.submit()
    rests.push(form.data.goodsInfo[0].associatedDocumentDetails[0].currentWeight)
  }
  // The sale of 60 got 20 back, which leaves 40. The purchase has 100 − 60 + 20 − 35 = 25, as the
  // goods the customer returned count again.
  expect(rests).toEqual([40, 25])

  // A form opened after the return shows the 40 without a submit, and the line is marked with
  // `isMore`.
  const second = open(() => useDocumentForm(salesReturn), { id: sold, isReturn: 'invoice' })
  await expect
    .poll(() => second.data.goodsInfo[0])
    .toMatchObject({ isMore: true, associatedDocumentDetails: [{ currentWeight: 40 }] })
})

it('goods that were there at the start are counted anew, too', async () => {
  const us = await openCompany()
  const [, goodsId] = us.goodsIds
  // A null source order stands for goods from the initial stock, which `renewDraws` reads from the
  // warehouse and not from a purchase.
  const sale = us.toCustomer(us.drawn(50, [[null, 70]], goodsId))
  await saved(salesOrder.save(sale))
  const { goodsInfo } = await renewDraws(DrawScenes.spotSale)(sale)
  // After the saved sale of 70, 30 are left. The same sale is passed without a saved version, so
  // its row counts as new, and drawing 70 of 30 sets `isMore`.
  expect(goodsInfo[0]).toMatchObject({ isMore: true, associatedDocumentDetails: [{ currentWeight: 30 }] })
})

it('a line that was added to a posted sale says what a colleague has left; its own count what they hold', async () => {
  const us = await openCompany()
  useMenu().permissionList = ['erp:salesOrder:editSpot']
  const [own, added] = [
    await saved(purchaseOrder.save(us.purchase(100, 40))),
    await saved(purchaseOrder.save(us.purchase(100, 40, us.goodsIds[1]))),
  ]
  const id = await saved(salesOrder.save(us.toCustomer(us.drawn(50, [[own, 60]]))))
  const [form] = onPage(() => useDocumentForm(spotSale), { id, editType: '5' })
  await expect.poll(() => form.state).toBe('ready')
  const line = us.drawn(50, [[added, 80]], us.goodsIds[1])
  // The figure from before the colleague's sale, which the submit has to replace.
  line.associatedDocumentDetails[0]!.currentWeight = 100
  form.data.goodsInfo.push(line)
  await saved(
    salesOrder.save(us.toCustomer(us.drawn(50, [[own, 10]]), us.drawn(50, [[added, 30]], us.goodsIds[1]))),
  )
  await form.submit()
  const rests = form.data.goodsInfo.map(({ associatedDocumentDetails: [row] }) => row!.currentWeight)
  // The sale's own row: 100 less the colleague's 10 is 90, including the 60 this sale holds
  // itself. The added row: 100 less 30 is 70.
  expect(rests).toEqual([90, 70])
})

it('goods that are sold are as much as before when a colleague has corrected whose they were', async () => {
  const us = await openCompany()
  const sale = us.toCustomer(us.drawn(50, [[await saved(purchaseOrder.save(us.purchase(100, 40))), 60]]))
  // The row now names a different supplier id. The sale is never saved, so all 100 must still be
  // found.
  sale.goodsInfo[0]!.associatedDocumentDetails[0]!.supplierId = us.supplierIds[1]
  const { goodsInfo } = await renewDraws(DrawScenes.spotSale)(sale)
  expect(goodsInfo[0]!.associatedDocumentDetails[0]!.currentWeight).toBe(100)
})

it('a sale has as much left for a return that now names another customer', async () => {
  const us = await openCompany()
  const bought = await saved(purchaseOrder.save(us.purchase(100, 40)))
  const sold = await saved(salesOrder.save(us.toCustomer(us.drawn(50, [[bought, 60]]))))
  const back = us.toCustomer(us.drawn(50, [[sold, 20]]))
  back.goodsInfo[0]!.associatedDocumentDetails[0]!.customerId = us.customerIds[0]
  // The document names one customer and its row another. The row's own customer wins in the query,
  // so the sale is found with its 60; going by the document's would risk a rest of 0.
  const { goodsInfo } = await renewDraws(DrawScenes.salesReturn)({ ...back, customerId: us.customerIds[1] })
  expect(goodsInfo[0]!.associatedDocumentDetails[0]!.currentWeight).toBe(60)
})

it('of goods that have gone from their contract nothing is left, unless the contract can’t be read', async () => {
  const us = await openCompany()
  const purchaseOrderId = await saved(futuresPurchase.save(us.contract(200, 5)))
  // Each line starts with an outdated 300, so an untouched figure can be told from a renewed one.
  const sale = us.toCustomer(...us.goodsIds.map(id => ({ ...us.drawn(50, [], id), remainingWeight: 300 })))
  const restsOf = async (ids: string) => {
    const { goodsInfo } = await renewRests({ ...sale, purchaseOrderId: ids } as never)
    return goodsInfo.map(line => line.remainingWeight)
  }
  // The contract offers the first goods with 200. The second is not in it, and as each contract
  // was read, its rest is 0.
  expect(await restsOf(purchaseOrderId)).toEqual([200, 0])
  // Contract 404 can't be read and might hold the second goods, so that line keeps its 300.
  expect(await restsOf(`${purchaseOrderId},404`)).toEqual([200, 300])
})
