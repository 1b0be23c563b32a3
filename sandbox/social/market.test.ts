import { expect, test } from 'vitest'
import * as market from '@/api/social/business'
import * as focusGoods from '@/api/social/focusGoods'
import { draftOf, emptyPost } from '@/pages/index/Trading/form/rules'
import { emptyQuery } from '@/pages/index/Trading/list/query'
import { offer } from '@/pages/index/Trading/sides'
import { done, NOON, startSandbox } from '../testing.ts'

const [SHEN, CHEN] = ['20001', '20007']

const find = async (query: Partial<market.BusinessPostQuery>) =>
  (await done(market.browse({ ...emptyQuery(1), pageSize: 500, ...query })))!.list

test('filters narrow the market, sorts order it, and each count is that of its list', async () => {
  startSandbox(SHEN)
  const found = await find({ goodsCategory: '1', businessCategory: [1, 3], country: [1], tag: [10] })
  expect(found.length).toBeGreaterThan(0)
  for (const post of found) expect(post.briefIntroduction + post.countryDesc).toMatch(/期货.*急售.*巴西/)

  const today = await find({ updateTimeType: 1 })
  expect(Math.min(...today.map(post => post.createdTime!))).toBeGreaterThanOrEqual(NOON - 12 * 3600_000)

  const prices = (await find({ orderRuleType: 2 })).map(({ amount }) => Number(amount) || Infinity)
  expect(prices).toEqual(prices.toSorted((one, other) => Math.sign(one - other) || 0))

  const [top] = (await done(market.products({ goodsCategory: 1, isOffer: 0 })))!
  const listed = await find({ queryType: 2, goodsCategory: 1, keyword: top!.goodsName, updateTimeType: 3 })
  expect(listed).toHaveLength(top!.businessCount!)
})

test('own posts show however old, and only their poster changes them, from their newest version', async () => {
  const { actAs } = startSandbox(SHEN)
  const oldest = (await find({ queryType: 3, updateTimeType: 3 })).at(-1)!
  expect(oldest.createdTime).toBeLessThan(NOON - 4 * 24 * 3600_000)
  const edit = { ...emptyPost(offer), ...draftOf(oldest), isOffer: oldest.isOffer, memo: '价格可谈' }

  actAs(CHEN)
  expect((await market.save(edit)).message).toBe('只能操作自己发布的内容')
  expect((await market.remove(oldest)).code).not.toBe(200)

  actAs(SHEN)
  const staleRows = edit.businessGoodsDTOS.map(row => ({ ...row, version: oldest.goodVersion! + 1 }))
  expect((await market.save({ ...edit, businessGoodsDTOS: staleRows })).message).toContain('已被他人修改')
  await done(market.save(edit))
  expect(await done(market.loadPost(oldest.id))).toMatchObject({ memo: '价格可谈', tag: oldest.tag })
  expect((await market.close(oldest)).message).toContain('已被他人修改')
})

test('followed products keep their order, apart for each side and user', async () => {
  const { actAs } = startSandbox(SHEN)
  const list = async (flag: 0 | 1) => (await done(focusGoods.list(flag)))!
  const [offers, buyRequests] = [await list(1), await list(0)]
  await done(focusGoods.reorder(offers.toReversed()))
  expect([await list(1), await list(0)]).toEqual([offers.toReversed(), buyRequests])

  actAs(CHEN)
  expect((await focusGoods.remove(offers[0]!)).code).not.toBe(200)
})
