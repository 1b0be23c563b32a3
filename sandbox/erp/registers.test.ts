/*
 * Tests how the registers of the sandbox guard their entries, and how statistics sum the documents
 * that name them. Calls go through the API modules of the app, against a company that is opened
 * anew before each test and kept in `us`. A wrapper around a call unpacks an answer that should
 * succeed, while a bare call leaves `code` and `message` to be read where a refusal is expected.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import * as category from '@/api/erp/category'
import * as customer from '@/api/erp/customer'
import * as goods from '@/api/erp/goods'
import * as members from '@/api/erp/memberStatistics'
import * as packages from '@/api/erp/package'
import * as products from '@/api/erp/productStatistics'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import { collection, payment } from '@/api/erp/settlement'
import { done } from '../testing.ts'
import { booksOf } from './state.ts'
import { openCompany, saved, type Company } from './testing.ts'

let us: Company
// `void` keeps the company from being returned, since Vitest takes a function returned by this
// hook for a cleanup.
beforeEach(async () => void (us = await openCompany()))

describe('statistics', () => {
  // A function, because `us` has no value yet when the tests are being collected.
  const today = () => ({ id: us.goodsIds[0], type: 0 as const, dayType: 1, storageIds: [] as string[] })

  /** Of 1000 kg at 50, 甲 buys 400 at 55 today and returns 100; 乙 bought 200 at 90 on the first, and has a draft. */
  beforeEach(async () => {
    const purchase = await saved(purchaseOrder.save({ ...us.purchase(1000, 50), orderDate: '2025-05-20' }))
    const sale = await saved(salesOrder.save(us.toCustomer(us.drawn(55, [[purchase, 400]]))))
    await saved(salesReturn.save(us.toCustomer(us.drawn(55, [[sale, 100]]))))
    const toOther = { ...us.toCustomer(us.drawn(90, [[purchase, 200]])), customerId: us.customerIds[1] }
    await saved(salesOrder.save({ ...toOther, orderDate: '2025-06-01' }))
    await saved(salesOrder.save({ ...toOther, scenes: 1 }))
  })

  it('of goods sum the posted documents of the period and the warehouse', async () => {
    const sold = async (query: object) =>
      Object.values((await done(products.salesTotals({ ...today(), ...query })))!)
    // 400 less the 100 returned is 300; at 55 that makes 16,500, and a gain of 5 on each makes
    // 1,500.
    expect(await sold({})).toEqual(['300', '16,500.00', '1,500.00'])
    // The longer period takes in the sale of the first: 200 at 90 add 18,000 and a profit of 200 ×
    // 40 = 8,000. The draft adds nothing.
    expect(await sold({ dayType: '2' })).toEqual(['500', '34,500.00', '9,500.00'])
    expect(await sold({ storageIds: [us.storageIds[1]] })).toEqual(['0', '0.00', '0.00'])
    expect(await done(products.purchasesBySupplier({ ...today(), dayType: '2', sortFlag: 1 }))).toEqual([])
    expect(await done(products.purchasesBySupplier({ ...today(), dayType: '3', sortFlag: 1 }))).toEqual([
      {
        supplierName: '供应商甲',
        purchaseWeightDesc: '1,000',
        purchaseUnitAmountDesc: '50,000.00',
        orderOriginMeanDesc: '50.00',
      },
    ])
    // 1000 − 400 + 100 − 200 leaves 500, valued at the cost of 50.
    expect(Object.values((await done(products.stockTotals(today())))!)).toEqual(['500', '25,000.00', '50.00'])
  })

  it('come in the order that was asked for', async () => {
    const firstBy = async (sortFlag: number) =>
      (await done(products.salesByCustomer({ ...today(), dayType: '2', sortFlag })))![0]!.customerName.at(-1)
    // 甲 leads in weight with 300 to 200, 乙 in amount with 18,000 to 16,500 and in profit with
    // 8,000 to 1,500. The flags come in pairs, downwards and then upwards.
    expect((await Promise.all([1, 2, 3, 4, 5, 6].map(firstBy))).join('')).toBe('甲乙乙甲乙甲')
  })

  it('of a customer keep returns and refunds apart, and hold his own documents of the range alone', async () => {
    const [id, other] = us.customerIds
    await done(collection.save(us.settlement(id, 8000)))
    await done(payment.save(us.settlement(id, 300)))
    // The return is not taken off the 400 sold; it stands beside it as 100 × 55 = 5,500.
    expect(await done(members.sales({ id }))).toEqual({
      saleCountDesc: '400',
      saleAmountDesc: '22,000.00',
      returnCountDesc: '100',
      returnAmountDesc: '5,500.00',
    })
    expect(await done(members.collections({ id }))).toEqual({
      infundAmountDesc: '8,000.00',
      returnAmountDesc: '300.00',
    })
    const soldUntil = async (endTime: string) =>
      (await done(members.sales({ id: other, startTime: '2025-05-01', endTime })))!.saleCountDesc
    // The last day belongs to the range: the sale of 1 June is missing until the 31st and there on
    // the first.
    expect([await soldUntil('2025-05-31'), await soldUntil('2025-06-01')]).toEqual(['0', '200'])
  })
})

it('a combination adds up to 100, and keeps its parts once a document names it', async () => {
  const withShares = (...shares: number[]) => ({
    type: 1 as const,
    packageName: '牛前套餐',
    packageCategory: 1,
    country: 1,
    erpArchivesPackageGoodsDtoList: shares.map((percent, index) => ({
      id: us.goodsIds[index]!,
      goodsName: '',
      goodsNo: '',
      percent,
    })),
  })
  expect((await packages.save(withShares(60, 30))).message).toBe('商品比例相加要等于100%')
  // These add up to 100, so it is the negative share that is refused.
  expect((await packages.save(withShares(110, -10))).message).toBe('商品比例不能为0%')
  await done(packages.save(withShares(60, 40)))
  const { id } = us.books.packages[0]!
  // Without an id the stored combination counts as a duplicate; with its own id it does not
  // collide with itself.
  expect(await done(packages.checkDuplicate(withShares(100)))).toEqual({ isCheck: false })
  expect(await done(packages.checkDuplicate({ ...withShares(100), id }))).toEqual({ isCheck: true })

  await saved(purchaseOrder.save(us.purchase(100, 50, id)))
  expect((await packages.save({ ...withShares(50, 50), id, version: 1 })).message).toContain('无法修改')
  await done(packages.save({ ...withShares(60, 40), id, version: 1, memo: '整柜' }))
})

it('a category has a name of its own, and stays while it holds a customer', async () => {
  await done(category.save({ dictValue: '火锅店' }))
  // The trailing space does not make it another name.
  expect((await category.save({ dictValue: '火锅店 ' })).code).toBe(9999100)
  const key = { id: us.books.categories.at(-1)!.id, version: 1 }
  // Loaded anew at each move, so that the second save does not send the state from before the
  // first.
  const moveCustomerTo = async (customerCategory: string) =>
    done(customer.save({ ...(await done(customer.load(us.customerIds[0]))), customerCategory }))

  await moveCustomerTo(key.id)
  expect((await category.save({ ...key, dictValue: '烤肉店' })).message).toContain('无法修改')
  expect((await category.remove(key)).message).toContain('无法删除')
  await moveCustomerTo(us.books.categories[0]!.id)
  await done(category.remove(key))
})

it('an entry has figures that are some, known codes, and names nobody of another company', async () => {
  const customerCategory = us.books.categories[0]!.id
  const saveCustomer = (fields: object) =>
    customer.save({ customerName: '客户丙', customerCategory, address: [], isActive: 1, ...fields })
  const saveGoods = (fields: object) =>
    goods.save({ goodsName: '牛霖', goodsCategory: 1, country: 1, ...fields })
  // A supplier that exists, but in the books of another company.
  const [stranger] = booksOf(us.state, '601').suppliers
  const messages = await Promise.all([
    saveCustomer({ initialInfund: 'abc' }),
    saveCustomer({ initialInfund: 1e308 }),
    saveCustomer({ defaultBusinessUserId: '20001' }),
    saveGoods({ initialWeight: -1 }),
    saveGoods({ goodsCategory: 77 }),
    saveGoods({ supplierId: stranger!.id }),
  ])
  expect(messages.map(({ message }) => message)).toEqual([
    '数量或金额格式不正确',
    '数量或金额格式不正确',
    '记录不存在或已被删除',
    '初始库存和初始成本不能小于0',
    '请选择商品分类',
    '记录不存在或已被删除',
  ])
})
