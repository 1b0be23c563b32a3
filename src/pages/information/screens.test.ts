import { expect, it, vi } from 'vitest'
import { openApp } from '@/pages/testing'
import { navigateTo, windows } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import { customers, suppliers } from './archives/member/registers'
import { combinations, goods } from './archives/product/registers'
import { chooseCustomer, chooseMoreProducts, chooseProducts, chooseSupplier } from './choosers'
import './archives/member/index.vue'
import './archives/product/goods/form.vue'
import './archives/product/index.vue'
import './financial/collection/add.vue'
import './sale/invoice/form.vue'
import './sale/fetures/form.vue'
import './stock/returnPurchase/form.vue'
import './store/revision/form.vue'

const OWNER = '20001'
const home = '/pages/information/archives/index'
const members = '/pages/information/archives/member/index'
const products = '/pages/information/archives/product/index'

it('a document that is made before eight in the morning is dated today', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-01T07:30:00+08:00') })
  const { read } = await openApp(OWNER, home)
  for (const route of [
    '/pages/information/sale/invoice/form',
    '/pages/information/sale/fetures/form',
    '/pages/information/stock/returnPurchase/form',
    '/pages/information/store/revision/form',
    '/pages/information/financial/collection/add',
  ] as const) {
    await navigateTo(route)
    await vi.waitFor(() => expect(read()).toContain('业务日期2026-03-01'))
  }
})

it.each([
  ['巷子深涮肉馆', customers, buildRoute(members, { type: '1' }), chooseCustomer],
  ['长白云南岛肉业', suppliers, buildRoute(members, { type: '2' }), chooseSupplier],
  ['小黄瓜条', goods, buildRoute(products, { type: '1' }), chooseMoreProducts],
  ['乌拉圭烤肉拼盘', combinations, buildRoute(products, { type: '2' }), chooseMoreProducts],
])('%s is out of use: its register has it, and no chooser offers it', async (name, register, route, ask) => {
  const { read, find, tap, type } = await openApp(OWNER, route)
  await type(register.hint, name)
  await vi.waitFor(() => expect(read()).toContain(name))

  ask().catch(() => 'left')
  await find('确认')
  if (register === combinations) await tap('组合')
  await type(register.chooserHint, name)
  await vi.waitFor(() => expect(read()).toContain('暂无数据'))
  expect(read()).not.toContain(name)
})

it('goods that are made on the way go straight into the document', async () => {
  const { tap, type, choose } = await openApp(OWNER, home)
  const chosen = chooseProducts([])
  await tap('新增')
  await type('商品名称', '牛舌')
  await choose('商品分类', '牛肉')
  await choose('原产国', '中国')
  await tap('保存')
  expect(await chosen).toMatchObject([{ goodsName: '牛舌' }])
  expect(windows.stack).toHaveLength(1)
})
