import { expect, it } from 'vitest'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as salesOrder from '@/api/erp/salesOrder'
import { openCompany, saved } from '../../../../../sandbox/erp/testing'
import { loadAdjustment, renewStock } from './renewStock'

it('a count that is not posted stands beside the stock of now, and a posted one beside that of its day', async () => {
  const us = await openCompany()
  const bought = await saved(purchaseOrder.save(us.purchase(100, 40)))
  const draft = (await us.adjust(bought, 3.5, { scenes: 1 })).result!.id!
  const posted = (await us.adjust(bought, -2)).result!.id!
  await saved(salesOrder.save(us.toCustomer(us.drawn(50, [[bought, 60]]))))
  const read = async (id: string) => {
    const [purchase] = (await loadAdjustment(id)).result!.orderDetailVos
    return [purchase!, purchase!.goodDetailVos[0]!].flatMap(row => [row.originChangeWeight, row.afterWeight])
  }
  expect(await read(draft)).toEqual([38, 41.5, 38, 41.5])
  expect(await read(posted)).toEqual([100, 98, 100, 98])

  const added = (await loadAdjustment(posted)).result!.orderDetailVos
  expect((await renewStock(added))[0]).toMatchObject({ originChangeWeight: 38, afterWeight: 36 })
  expect(await renewStock(added, added)).toEqual(added)
})
