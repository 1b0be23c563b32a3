/*
 * Drives the client's API functions against a sandbox started for one user, and checks both the
 * answers and the sandbox's own state. Tests that call the API start their own sandbox, and some
 * switch the user with actAs to show what is private and what is shared. Calls expected to succeed
 * go through done, which hands back their data; expected refusals are awaited bare, to look at
 * their code or message. Expected prices come from the same series that the sandbox serves, not
 * from fixed numbers.
 */
import { expect, it } from 'vitest'
import * as comments from '@/api/info/comments'
import * as market from '@/api/info/market'
import * as news from '@/api/info/news'
import { reminders, RemindKind } from '@/api/info/reminders'
import { readDisplayNumber } from '@/pages/cia/figures'
import type { State } from '../state.ts'
import { done, NOON, startSandbox } from '../testing.ts'
import { spotProducts } from './sample/products.ts'
import { historyOf } from './series.ts'

const [SHEN, LIN] = ['20001', '20002']
const DAY = 86_400_000
const SHANK = 'XH1001'
const spot = reminders[RemindKind.spot]

const idsOf = (page: { list: { id: unknown }[] } | null) => page!.list.map(({ id }) => id)
const readShank = async () => (await done(market.listSpot({ skuCode: SHANK })))!.list[0]!

/**
 * Reads the sandbox's messages directly: those from account 10004 in the chat that this user's own
 * view of it points to. The text is in the JSON of cloudCustomData.
 */
const noticesTo = ({ im }: State, userId: string) =>
  [...im.messages.values()]
    .filter(
      ({ sender, chat }) =>
        sender === '10004' && im.accounts.get(userId)!.views.get('c2c_10004')?.chat === chat,
    )
    .map(({ content }) => JSON.parse(content.cloudCustomData!).ndsInfo as string)

it('moves prices by small steps that add up to large ones, and never rewrites the past', () => {
  for (const { series } of spotProducts) {
    const history = historyOf(series, NOON, 730)
    const values = history.map(({ value }) => value)
    // Dropping the first value lines each one up with its predecessor at the same index: 50
    // followed by 51 gives a step of 0.02.
    const steps = values.slice(1).map((value, index) => Math.abs(value / values[index]! - 1))
    expect(Math.max(...steps)).toBeLessThan(0.04)
    expect(Math.max(...values) / Math.min(...values)).toBeGreaterThan(1.1)
    // Thirty days later and thirty days longer, the window starts on the same day, so its
    // beginning must equal the earlier history exactly.
    expect(historyOf(series, NOON + 30 * DAY, 760).slice(0, history.length)).toEqual(history)
  }
})

it('tells one story in a product’s row and in its charts', async () => {
  startSandbox(SHEN)
  const product = await readShank()
  const chartOf = async (source: number) => (await done(market.loadSpotChart({ skuCodes: SHANK, source })))!
  // The daily chart ends with the latest price, and the point before it is what the row's change
  // is measured from.
  const [before, latest] = (await chartOf(1)).yaxis!.slice(-2).map(Number)
  expect(readDisplayNumber(product.latestMarketPriceDesc)).toBe(latest)
  expect(readDisplayNumber(product.adValueDesc)).toBeCloseTo(latest! - before!)

  const year = (await chartOf(2)).infoAppPriceCandleArrayToList!
  // The last candle runs up to the latest day, so its second entry must be the latest price.
  expect(year.at(-1)![1]).toBe(latest)
  expect(Math.max(...year.flat().map(Number))).toBe(readDisplayNumber(product.highestMarketPriceYearlyDesc))
  expect((await chartOf(3)).xaxis!.length).toBeGreaterThanOrEqual(24)
})

it('tells the owner of a reminder once, on the day that the price reaches his limit', async () => {
  // The sandbox reads the clock through the closure, so assigning to now moves its time.
  let now = NOON
  const { state } = startSandbox(LIN, () => now)
  // 201 days that end 200 days ahead begin with today, which is split off as the base for moving
  // the clock.
  const [today, ...coming] = historyOf(spotProducts[0]!.series, NOON + 200 * DAY, 201)
  const peak = Math.max(...coming.map(({ value }) => value))
  // find takes the first day at the peak, so the price stays below the limit on every coming day
  // before it.
  const peakDay = coming.find(({ value }) => value === peak)!.day
  // The low limit of 999 lies above the price and would be reached at once if it were active, so
  // the count of 0 also shows that an inactive limit stays silent.
  await done(
    spot.save({
      skuCode: SHANK,
      valueMax: peak,
      isValueMaxActive: true,
      valueMin: 999,
      isValueMinActive: false,
    }),
  )

  for (const [day, count] of [
    [peakDay - 1, 0],
    [peakDay, 1],
    [peakDay + 1, 1],
  ] as const) {
    now = NOON + (day - today!.day) * DAY
    // A request has to follow the move of the clock, so that the sandbox can catch up with the new
    // day before the notices are counted.
    await readShank()
    expect(noticesTo(state, LIN)).toHaveLength(count)
  }
  expect(noticesTo(state, LIN)[0]).toContain(`已涨至您设置的 ¥${peak.toFixed(2)}/kg`)
})

it('keeps one reminder a product, and neither shows it to others nor takes a stale change', async () => {
  const { state, actAs } = startSandbox(LIN)
  const reached = { skuCode: SHANK, valueMin: '999', isValueMinActive: true, isValueMaxActive: false }
  await done(spot.save(reached))
  // Saving again without an id must find the reminder by its product, and the unchanged limit must
  // stay marked as reached: one reminder, one notice.
  await done(spot.save(reached))
  const { list } = (await done(spot.list({})))!
  expect([list.length, noticesTo(state, LIN).length]).toEqual([1, 1])
  const { id, version } = list[0]!
  expect(await readShank()).toMatchObject({ isRemind: true, remindId: id })
  // Only the version is wrong here. Below, the version is right and the user is wrong, so the two
  // refusals are tested apart.
  expect((await spot.remove({ id, version: version! - 1 })).code).toBe(500)

  actAs(SHEN)
  expect((await spot.load({ id })).code).toBe(500)
  expect((await spot.remove({ id, version })).code).toBe(500)
})

it('narrows the spot goods by category, country and specification', async () => {
  startSandbox(SHEN)
  const namesOf = async (query: market.ProductQuery) =>
    (await done(market.listSpot(query)))!.list.map(({ productName }) => productName)
  expect(await namesOf({ goodsCategory: ['2'], country: [5] })).toEqual(['羔羊肩', '羊腩'])
  expect(await namesOf({ country: [4], standard: '谷饲' })).toEqual(['板腱', '眼肉', '牛小排'])
  // The second level narrows the three cuts above to one.
  expect(await namesOf({ country: [4], standard: '谷饲、150天' })).toEqual(['眼肉'])
})

it('keeps a collection and a history for each reader, and counts his readings', async () => {
  const { actAs } = startSandbox(LIN)
  const reads = Number(await done(news.loadReadCount(7001)))
  // 7001 is read twice: both readings count, but the history holds it once, moved ahead of 7002 by
  // the second.
  for (const id of [7001, 7002, 7001]) await done(news.recordBrowse(id))
  // Toggling 7002 twice takes it out again, which is why neither collection below contains it.
  for (const id of [7001, 8001, 7002, 7002]) await done(news.toggleCollected(id))
  expect(Number(await done(news.loadReadCount(7001)))).toBe(reads + 2)
  expect(idsOf(await done(news.listBrowsed({})))).toEqual([7001, 7002])
  expect(idsOf(await done(news.listCollected({ type: 1 })))).toEqual([7001])
  expect(idsOf(await done(news.listCollected({ type: 3 })))).toEqual([8001])

  await done(news.clearBrowsed())
  expect(idsOf(await done(news.listBrowsed({})))).toEqual([])
  actAs(SHEN)
  // The other reader starts with five entries of his own, which the clearing must not touch.
  expect(idsOf(await done(news.listBrowsed({})))).toHaveLength(5)
})

it('hangs a reply to a reply under the first comment, which only its author can delete', async () => {
  const { actAs } = startSandbox(SHEN)
  const { userId: refUserId } = (await done(comments.list(7001)))!.find(({ id }) => id === '1')!
    .refCommentVOS![0]!
  const reply = { nrId: 7001, content: '出了', refUserId }
  // Comment 2 is itself a reply, so naming it as the first comment of a thread is refused.
  expect((await comments.save({ ...reply, refCommentId: '1', stairCommentId: '2' })).message).toContain(
    '不存在',
  )
  await done(comments.save({ ...reply, refCommentId: '2', stairCommentId: '1' }))
  expect((await comments.remove({ id: '1', version: 1 })).message).toBe('只能删除自己的评论')
  actAs('20005')
  await done(comments.remove({ id: '1', version: 1 }))

  // A deleted comment that has replies stays as an emptied shell, so that they still have
  // something to hang under.
  expect((await done(comments.list(7001)))!.find(({ id }) => id === '1')).toMatchObject({
    isDeleted: true,
    content: '',
    refCommentVOS: [{ id: '2' }, { content: '出了', refUserIdUserVO: { nickName: '周文博' } }],
  })
})
