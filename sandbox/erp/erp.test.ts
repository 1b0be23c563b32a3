import { beforeEach, describe, expect, it } from 'vitest'
import * as category from '@/api/erp/category'
import * as customer from '@/api/erp/customer'
import * as goods from '@/api/erp/goods'
import * as homepage from '@/api/erp/homepage'
import * as operationRecords from '@/api/erp/operationRecords'
import * as operationReport from '@/api/erp/operationReport'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as salesOrder from '@/api/erp/salesOrder'
import type { SalesOrder } from '@/api/erp/salesOrder'
import * as sourceDocuments from '@/api/erp/sourceDocuments'
import * as storage from '@/api/erp/storage'
import * as supplier from '@/api/erp/supplier'
import { sum } from '@/utils/decimal'
import { done, startSandbox } from '../testing.ts'

const OWNER = '20001'
const CLERK = '20002'
const OTHER_COMPANY = '20005'

let signIn: (userId: string) => void
beforeEach(() => void (signIn = startSandbox(OWNER).actAs))

/** A sale of 100 kg out of the first purchase that still holds some of the goods. */
async function writeSale(rest: Partial<SalesOrder> = {}) {
  const { list: purchases = [] } = (await done(purchaseOrder.list({ pageSize: 100 }))).pageInfo ?? {}
  for (const { id } of purchases) {
    const purchase = await done(purchaseOrder.load(id))
    const line = purchase.goodsInfo.find(({ remainingWeight = 0 }) => remainingWeight > 200)
    if (!line || purchase.purchaseOrderStatus === 10) continue
    const query = { scenes: 2, goodsId: line.goodsId, storageId: purchase.storageId, pageSize: 100 } as const
    const source = (await done(sourceDocuments.purchases(query))).list.find(({ orderId }) => orderId === id)!
    const order: SalesOrder = {
      customerId: null,
      customerName: '新来的客户',
      storageId: purchase.storageId,
      storageName: purchase.storageName,
      goodsInfo: [
        {
          ...line,
          goodsName: line.goodsName ?? '',
          changeWeight: '100',
          changeUnitAmount: '60.5',
          changeGoodsAmount: '6050',
          associatedDocumentDetails: [{ ...source, changeWeight: '100', originOrderId: source.orderId }],
        },
      ],
      orderDiscount: '0.9',
      feeInfo: [{ feeType: '装卸费', fee: '45' }],
      orderDate: '2025-06-18',
      orderBusinessUserId: OWNER,
      orderBusinessUserName: '沈国梁',
      scenes: 2,
      ...rest,
    }
    const left = async () => {
      const { list } = await done(sourceDocuments.purchases(query))
      return list.find(({ orderId }) => orderId === id)?.currentWeight ?? 0
    }
    return { order, purchase, left, before: source.currentWeight! }
  }
  throw new Error('nothing is in stock')
}

describe('a sale', () => {
  it('takes its kilograms out of the purchase, and gives them back when it is deleted', async () => {
    const { order, left, before } = await writeSale()
    const today = await done(operationReport.sale({ dayType: 1 }))
    const { id = '' } = (await done(salesOrder.save(order)))!
    expect(await left()).toBe(before - 100)
    const sale = await done(salesOrder.load(id))
    expect(sale).toMatchObject({
      salesOrderStatus: 20,
      orderAmountInfund: '5400.000',
      amountToBeSettledDesc: '5,400.00',
      goodsInfo: [{ associatedDocumentDetails: [{ currentWeight: before, changeWeight: 100 }] }],
    })
    expect((await done(customer.load(sale.customerId!))).amountDesc).toBe('5,400.00')
    const figures = await done(operationReport.sale({ dayType: 1 }))
    const toNumber = (text = '') => Number(text.replaceAll(',', ''))
    expect(toNumber(figures.weightDesc) - toNumber(today.weightDesc)).toBeCloseTo(100)
    expect(toNumber(today.currentWeightDesc) - toNumber(figures.currentWeightDesc)).toBeCloseTo(100)

    expect(await done(salesOrder.remove({ id, version: sale.version, scenes: 2 }))).toEqual({})
    expect(await left()).toBe(before)
  })

  it('draws nothing as a draft, and no more than is there when it is posted', async () => {
    const { order, left, before } = await writeSale({ scenes: 1 })
    const { id = '' } = (await done(salesOrder.save(order)))!
    expect(await left()).toBe(before)
    const draft = await done(salesOrder.load(id))
    const line = draft.goodsInfo[0]!
    const weigh = (weight: number) => ({
      ...draft,
      scenes: 4 as const,
      goodsInfo: [
        {
          ...line,
          changeWeight: weight,
          associatedDocumentDetails: [{ ...line.associatedDocumentDetails![0], changeWeight: weight }],
        },
      ],
    })
    expect((await salesOrder.save(weigh(before + 0.001))).message).toContain('库存不足')
    await done(salesOrder.save(weigh(before)))
    expect(await left()).toBe(0)
    const { list } = await done(operationRecords.list({ id, pageNo: 1, pageSize: 10 }))
    expect(list.map(({ operationTypeDesc }) => operationTypeDesc)).toEqual(['过账单据', '保存草稿'])
  })

  it('asks before it adds a customer of the same name', async () => {
    const { order } = await writeSale({ customerName: '老灶台火锅食材行' })
    expect(await done(salesOrder.save(order))).toEqual({ repeatFlag: true })
    const { id } = (await done(salesOrder.save({ ...order, confirmTheSameNameFlag: true })))!
    expect(id).toBeTruthy()
    const found = await done(customer.list({ keyWord: '老灶台' }))
    expect(found.customerTotal).toBe(2)
  })

  it('stands in the way of its purchase, and is named', async () => {
    const { order, purchase } = await writeSale()
    const { id } = (await done(salesOrder.save(order)))!
    const key = { id: purchase.id!, version: purchase.version }
    const reply = await done(purchaseOrder.remove({ ...key, scenes: 2 }))
    expect(reply?.hasError).toBe(true)
    expect(reply?.associateDocumentInfo).toContainEqual(
      expect.objectContaining({ documentType: 20010, documentId: id }),
    )
    expect((await done(purchaseOrder.load(purchase.id!))).version).toBe(purchase.version)
  })

  it('can be copied as a draft, found in the list, and is settled by its collections', async () => {
    const { list: settled = [] } =
      (await done(salesOrder.list({ salesOrderStatus: [30], sortFlag: 5 }))).pageInfo ?? {}
    const { id = '', version, orderAmountInfundDesc, customerName } = settled[0] ?? {}
    const collections = await done(salesOrder.settlements(id))
    const collected = sum(collections.map(({ actualInfundAmount }) => actualInfundAmount))
    expect(Number(collected)).toBe(Number(orderAmountInfundDesc?.replaceAll(',', '')))
    expect((await done(salesOrder.remove({ id, version, scenes: 2 })))?.associateDocumentInfo).toContainEqual(
      expect.objectContaining({ documentType: 40010 }),
    )
    await done(salesOrder.copy(id))
    const { list: drafts = [] } =
      (await done(salesOrder.list({ salesOrderStatus: [10], keyword: customerName, sortFlag: 3 })))
        .pageInfo ?? {}
    expect(drafts[0]).toMatchObject({ orderDate: '2025-06-18', orderAmountInfundDesc })
  })
})

describe('rights', () => {
  it('lets a clerk sell, but not change what is posted', async () => {
    const { order } = await writeSale()
    signIn(CLERK)
    const { id = '' } = (await done(salesOrder.save(order)))!
    const sale = await done(salesOrder.load(id))
    const answers = [
      await salesOrder.save({ ...sale, scenes: 5 }),
      await salesOrder.remove({ id, version: sale.version, scenes: 2 }),
    ]
    expect(answers.map(({ message }) => message)).toEqual(Array(2).fill('您没有此操作的权限'))
  })

  it('keeps the books of each organisation to itself', async () => {
    const { order, purchase } = await writeSale()
    signIn(OTHER_COMPANY)
    expect((await purchaseOrder.load(purchase.id!)).code).toBe(500)
    expect((await salesOrder.save(order)).code).toBe(500)
    expect(await done(customer.list({ keyWord: '新来的客户' }))).toMatchObject({ customerTotal: 0 })
  })
})

describe('registers', () => {
  it('refuse a change that was made on a stale version', async () => {
    const row = (await done(supplier.list({}))).supplierDisplayVos!.list[0]!
    const record = await done(supplier.load(row.id))
    await done(supplier.save({ ...record, memo: '先改的人' }))
    expect((await supplier.save({ ...record, memo: '后改的人' })).message).toContain('他人修改')
    expect((await supplier.remove(row)).message).toContain('他人修改')
    expect((await done(supplier.load(row.id))).memo).toBe('先改的人')
  })

  it('tell a name that exists, number new entries, and find them', async () => {
    const { list: categories } = await done(category.list({ pageSize: 1000 }))
    const record = {
      customerName: '城南冻品批发部',
      address: [],
      customerCategory: categories[1]!.customerCategoryList,
      isActive: 1,
    } as const
    expect((await customer.checkName({ ...record, address: [] })).code).toBe(9999100)
    await done(customer.checkName({ ...record, address: [], customerName: '城南冻品二部' }))
    await done(customer.save({ ...record, address: [], customerName: '城南冻品二部' }))
    const { customerDisplayVos } = await done(customer.list({ keyWord: '二部' }))
    expect(customerDisplayVos?.list).toMatchObject([{ customerNo: expect.stringMatching(/^KH\d+$/) }])
  })

  it('name the documents that stand in the way of a delete', async () => {
    const { displayVoPageInfo } = await done(storage.list({ sortFlag: 3 }))
    const row = displayVoPageInfo!.list[0]!
    const check = await done(storage.checkDelete(row))
    expect(check.isCheck).toBe(false)
    expect(check.forcedEditResultDetailVOS?.length).toBeGreaterThan(0)
    expect((await storage.remove(row)).code).toBe(500)
  })

  it('list goods with the stock of one warehouse', async () => {
    const { displayVoPageInfo } = await done(storage.list({ sortFlag: 3 }))
    const { id, inventoryQuantityDesc } = displayVoPageInfo!.list[0]!
    const found = await done(goods.list({ storageIds: [id], currentWeight: 0, pageSize: 100, sortFlag: 3 }))
    const weights = found.erpArchivesGoodsCenterVoList!.list.map(({ currentWeight }) => Number(currentWeight))
    expect(weights.length).toBeGreaterThan(1)
    expect(weights).toEqual(weights.toSorted((a, b) => b - a))
    expect(Number(found.currentWeightSumDesc?.replaceAll(',', ''))).toBeLessThanOrEqual(
      Number(inventoryQuantityDesc?.replaceAll(',', '')),
    )
  })

  it('keep the layout of the business home under a version', async () => {
    const config = (await done(homepage.load()))!
    await done(homepage.save({ ...config, moduleType1: '60' }))
    expect((await homepage.save({ ...config, moduleType1: '10' })).code).toBe(500)
    expect(await done(homepage.load())).toMatchObject({ moduleType1: '60' })
  })
})
