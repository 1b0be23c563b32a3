import { describe, expect, it } from 'vitest'
import * as adjustment from '@/api/erp/adjustment'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as inventory from '@/api/erp/inventory'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as salesOrder from '@/api/erp/salesOrder'
import { emptyFilter, toQuery } from '@/pages/information/store/query/filter'
import { done } from '../testing.ts'
import { openCompany, saved } from './testing.ts'

const stockOf = async (query: Partial<inventory.InventoryQuery> = {}) =>
  (await done(inventory.list({ goodsType: 0, sortFlag: 2, ...query })))!

describe('the stock', () => {
  /** 牛腱: 70 of 100 kg left at 50, 20 kg at 60 in the second warehouse, and 10 kg on the way. 牛腩: 100 kg at 40. */
  async function trade() {
    const us = await openCompany()
    const first = await saved(purchaseOrder.save(us.purchase(100, 50)))
    await saved(purchaseOrder.save({ ...us.purchase(20, 60), storageId: us.storageIds[1] }))
    await saved(purchaseOrder.save({ ...us.purchase(999, 1), scenes: 1 }))
    await saved(salesOrder.save(us.toCustomer(us.drawn(55, [[first, 30]]))))
    await saved(futuresPurchase.save({ ...us.contract(10, 5), currentRate: 6, tariffRate: 0, vatRate: 0 }))
    return us
  }

  it('is told by goods, in store and on the way, within the filter', async () => {
    const us = await trade()
    expect(await stockOf()).toMatchObject({
      weightDesc: '200',
      totalAmountDesc: '9,000.00',
      goodsDetailVoList: {
        list: [
          { inStoreWeightDesc: '90', outStoreWeightDesc: '10', purchaseGoodsAverageDesc: '50.00' },
          { goodsName: '牛腩', totalWeightDesc: '100', currentWeightDesc: '0' },
        ],
      },
    })
    const storageIds = [us.storageIds[1]]
    expect((await stockOf({ storageIds, isZero: 1 })).goodsDetailVoList!.list).toHaveLength(2)
    expect(await stockOf({ storageIds, isZero: 0 })).toMatchObject({
      totalAmountDesc: '1,200.00',
      goodsDetailVoList: { list: [{ totalWeightDesc: '20' }] },
    })
    expect((await stockOf({ keyWord: '腩' })).weightDesc).toBe('100')
  })

  it.each([
    [['2025-06-01', '2025-06-30'], '200'],
    [['2025-06-01', '2025-06-17'], '0'],
    [['2025-06-19', '2025-06-30'], '0'],
  ])('of goods that were entered in %j weighs %s', async (createTime, weight) => {
    await trade()
    expect((await stockOf(toQuery({ ...emptyFilter(), createTime }))).weightDesc).toBe(weight)
  })

  it('is traced to the posted purchases that hold it', async () => {
    const us = await trade()
    async function weightsOf(query: Partial<inventory.GoodsOrderQuery>) {
      const goods = { goodsId: us.goodsIds[0], goodsType: 0, purchaseOrderCategory: 10010 } as const
      const page = await done(inventory.purchases({ ...goods, ...query }))
      return page!.list.map(row => `${row.currentWeightDesc}/${row.purchaseWeightDesc}`)
    }
    expect(await weightsOf({ sortFlag: 6, purchaseOrderStatus: 10 })).toEqual(['20/20', '70/100'])
    expect(await weightsOf({ createTimeStart: '2025-06-01', createTimeEnd: '2025-06-30' })).toHaveLength(2)
    expect(await weightsOf({ createTimeStart: '2025-06-01', createTimeEnd: '2025-06-17' })).toEqual([])
    expect(await weightsOf({ purchaseOrderStatus: 20 })).toEqual([])
    expect(await weightsOf({ storageIds: [us.storageIds[0]] })).toEqual(['70/100'])
    expect(await weightsOf({ purchaseOrderCategory: 10020, purchaseOrderStatus: 30 })).toEqual(['10/10'])
    expect(await weightsOf({ purchaseOrderCategory: 10020, purchaseOrderStatus: 40 })).toEqual([])
  })

  it('comes to the same total however it is divided', async () => {
    await trade()
    const stores = await done(
      inventory.byWarehouse({ sortFlag: '', sortName: 'weightDesc', sortType: 'asc' }),
    )
    expect(stores.storageVoList!.map(row => [row.storageName, row.weightDesc, row.totalAmountDesc])).toEqual([
      ['在途', '10', '300.00'],
      ['二号库', '20', '1,200.00'],
      ['默认店仓', '170', '7,500.00'],
    ])
    for (const [type, amounts] of [
      [1, [9000]],
      [2, [5000, 4000]],
      [3, [9000]],
    ] as const) {
      const goods = await done(inventory.byGoods({ sortFlag: '', type }))
      expect(goods.purchaseVos!.map(row => row.totalAmount)).toEqual(amounts)
      expect(goods.totalPurchaseAmountDesc).toBe(stores.totalPurchaseAmountDesc)
    }
  })
})

describe('an adjustment', () => {
  it('counts once it is posted, at the price of its purchase; a change by force replaces it', async () => {
    const us = await openCompany()
    const purchase = await saved(purchaseOrder.save(us.purchase(100, 50.5)))
    const id = await saved(us.adjust(purchase, -12, { scenes: 1 }))
    expect((await stockOf({ keyWord: '腱' })).weightDesc).toBe('100')

    await saved(us.adjust(purchase, -12, { id, version: 1, scenes: 4 }))
    expect((await us.adjust(purchase, -1, { id, version: 2, scenes: 4 })).message).toContain('状态已变更')
    expect((await done(adjustment.list({ inventoryChangeStatus: 20, keyword: '腱' })))!.list).toMatchObject([
      { goodsDetail: '牛腱', totalAmountChangeDesc: '-606.00' },
    ])

    await saved(us.adjust(purchase, -2, { id, version: 2, scenes: 5 }))
    expect((await done(adjustment.load(id))).orderDetailVos).toMatchObject([
      {
        originChangeWeight: 100,
        afterWeight: 98,
        goodDetailVos: [{ changeWeight: -2, changeWeightDesc: '2', changeGoodsAmountDesc: '101.00' }],
      },
    ])
    expect((await stockOf({ keyWord: '腱' })).weightDesc).toBe('98')
  })

  it('whose surplus has been sold can be neither lowered nor deleted', async () => {
    const us = await openCompany()
    const purchase = await saved(purchaseOrder.save(us.purchase(100, 50)))
    const id = await saved(us.adjust(purchase, 10))
    await saved(salesOrder.save(us.toCustomer(us.drawn(55, [[purchase, 105]]))))
    const { orderNo } = us.books.trades.at(-1)!

    expect((await us.adjust(purchase, 1, { id, version: 1, scenes: 5 })).message).toContain(orderNo)
    expect((await done(us.removeAdjustment({ id, version: 1 })))?.hasError).toBe(true)
    expect((await us.adjust(purchase, 1, { goodsId: us.goodsIds[1] })).message).toBe('该商品不在所选单据中')
  })
})
