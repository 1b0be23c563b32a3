import { describe, expect, it } from 'vitest'
import type { NewsReport } from '@/api/info/news'
import { articleCard, MOST_CARD_BYTES } from './cards'
import { readDisplayNumber } from './figures'
import { readResult } from './subPackage/infoSearch/results'
import { addPage, type DayGroup } from './subPackage/myCollection/history'
import { dealInputVal, findLimitFault } from './subPackage/remind/rules'
import { showCountries, toggleCountry } from './subPackage/spotGoodsList/filters'

it.each([
  ['5,230.00', 5230],
  ['+1,234,567.5', 1234567.5],
  ['-0.35', -0.35],
  [0, 0],
  ['', NaN],
  ['-', NaN],
  [null, NaN],
])('reads the display text %j as %d', (text, number) => expect(readDisplayNumber(text)).toBe(number))

it.each([
  ['12,345.67', '12345.67'],
  ['12.5元', '12.5'],
  ['.5', '.5'],
  ['0012', '12'],
  ['0003.1', '3.1'],
  ['00.5', '0.5'],
  ['0045', '0045'],
  ['５２。5', '52.5'],
  ['52，5', '52,5'],
  // No number is cut into another one: it stands there whole, and is refused.
  ['1234567.891', '1234567.891'],
  ['5万', '5万'],
  ['42-43', '42-43'],
  ['42/43', '42/43'],
])('of the limit %j, a field that held 9 takes %j', (typed, taken) =>
  expect(dealInputVal(typed, '9')).toBe(taken),
)

it.each([
  ['', undefined],
  ['12345.67', undefined],
  ['123456', '最多5位整数、2位小数'],
  ['12.345', '最多5位整数、2位小数'],
  ['1.2.3', '请输入正确的数字'],
  ['52,5', '请输入正确的数字'],
  ['5万', '请输入正确的数字'],
])('of the limit %j the user reads %j', (limit, fault) => expect(findLimitFault(limit)).toBe(fault))

// A letter is a row's day, "|" the end of a page.
it.each([
  ['aba', 'aa b'],
  ['ab|bc', 'a bb c'],
  ['ab|cb', 'a b c b'],
  ['a||a', 'aa'],
])('groups the history %j as %j', (pages, expected) => {
  let groups: DayGroup<{ timeDesc: string }>[] = []
  for (const page of pages.split('|'))
    groups = addPage(
      groups,
      [...page].map(timeDesc => ({ timeDesc })),
    )
  expect(groups.map(({ timeDesc, itemList }) => timeDesc.repeat(itemList.length)).join(' ')).toBe(expected)
})

it('names the chosen countries by the one with the smallest key', () => {
  const countries = [10, 2, 3, 3, 4].map(dictKey => ({ dictKey, dictValue: `国${dictKey}` }))
  expect(showCountries(countries.reduce(toggleCountry, []))).toBe('国家(国2+2)')
})

it('goes on with a search of all groups while any of them has more', () => {
  const page = (hasNextPage: boolean) => ({ list: [{} as NewsReport], hasNextPage })
  const result = { selectedList: page(false), researchReportList: page(true) }
  expect(readResult(result, 1)).toMatchObject({ list: [{}, {}], hasNextPage: true })
  expect(readResult(result, 2)).toMatchObject({ list: [{}], hasNextPage: false })
})

describe('the card of an article', () => {
  const cardOf = (contentChn: string) => articleCard('7', { title: '牛价', contentChn })

  it('carries the text without its tags', () =>
    expect(cardOf('<p class="a">涨&nbsp;了</p><br/>').extension).toMatchObject({ content: '涨&nbsp;了' }))

  it.each(['牛', '🐂', '"', 'a'])('cuts a long text of %s to what a message holds, and no further', sign => {
    const text = JSON.stringify(cardOf(sign.repeat(30_000)))
    expect(Buffer.byteLength(text)).toBeLessThanOrEqual(MOST_CARD_BYTES)
    expect(Buffer.byteLength(text)).toBeGreaterThan(MOST_CARD_BYTES - 10)
    expect(text, 'half a character').not.toContain('\\ud')
  })
})
