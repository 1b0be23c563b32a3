import { describe, expect, it } from 'vitest'
import type { PlanBuildEntry } from '@/api/info/factorPlans'
import { addPage, configure, countChecked, toggle, toggleAll } from '../factorAdd/entries'
import { cleanBalance, previewReading, limitBalance } from '../factorConfig/rules'
import { placeMarker } from '../factorDetail/valueChart'
import { findCopyNameFault, findNameFault } from './plans'

it.each([
  ['12.', '12.'],
  ['５２。5', '52.5'],
  ['52，5', '52,5'],
  ['5,230.00', '5230.00'],
  ['12.345', '12.34'],
  ['12a3', '12a3'],
  ['9a', '9'],
  ['-9', '9'],
])('of the balance %j, a field that held 9 takes %j', (typed, taken) =>
  expect(cleanBalance(typed, '9')).toBe(taken),
)

it.each([
  ['', 5],
  ['.', 5],
  ['9', 9],
  ['12.50', 12.5],
  ['100', 50],
])('settles the balance %j at %d between 5 and 50', (text, balance) =>
  expect(limitBalance(text, 5, 50)).toBe(balance),
)

it.each([
  // latest, balance, sense, reversed
  [20, 25, 1, false, '1 看多 25.0000%'],
  [20, 25, 1, true, '2 看空 25.0000%'],
  [20, 25, 2, false, '2 看空 25.0000%'],
  [20, 25, 2, true, '1 看多 25.0000%'],
  [30, 20, 1, false, '2 看空 33.3333%'],
  [30, 20, 2, false, '1 看多 33.3333%'],
  [20, 20, 1, true, '3 看平 0'],
  [0, 5, 1, false, '1 看多 -'],
])('previews %d against %d, sense %d, reversed %s, as %s', (latest, balance, sense, isReverse, shown) => {
  const { direction, word, coefficient } = previewReading(latest, balance, sense, isReverse)
  expect(`${direction} ${word} ${coefficient}`).toBe(shown)
})

it.each([
  [50, 0, 100, 375, 88],
  [50, 0, 100, 414, 98.66],
  [5500, 5000, 7000, 375, 44],
  [150, 0, 100, 375, 264],
  [10, 10, 100, 375, undefined],
  [NaN, 0, 100, 375, undefined],
  [20, 10, 10, 375, undefined],
])('marks %d between %d and %d, %d px wide, at %s', (balance, min, max, width, bottom) =>
  expect(placeMarker(balance, { min, max }, width)).toBe(bottom),
)

it('refuses names that are empty, taken, or lost in a path', () => {
  const faults = ['', '演示配置方案', '牛腱', '牛腩', '..'].map(name => findNameFault(name, ['牛腱']))
  expect(faults).toEqual(['请输入方案名称', '请先修改方案名称', '该方案名称已存在', undefined, undefined])
  expect(['..', '1.0'].map(findCopyNameFault)).toEqual(['请先修改方案名称', undefined])
})

describe('a list of factors to build from', () => {
  const entry = (fields: Partial<PlanBuildEntry>) => fields as PlanBuildEntry
  const ticksOf = (list: PlanBuildEntry[]) => list.map(({ isChecked }) => Boolean(isChecked))

  it('ticks all that have a setting, and then none', () => {
    const list = [{ defaultWeightLevel: 10, isChecked: true }, { defaultWeightLevel: 30 }, {}].map(entry)
    expect(ticksOf(toggleAll(list))).toEqual([true, true, false])
    expect(ticksOf(toggleAll(toggleAll(list)))).toEqual([false, false, false])
    expect(countChecked([...list, entry({ isChecked: true })])).toBe(1)
  })

  it('ticks one entry, also among those without a factorId', () => {
    const list = [{ id: 1 }, { id: 2 }, { factorId: 3 }, {}].map(entry)
    expect(ticksOf(toggle(list, list[0]!))).toEqual([true, false, false, false])
    expect(ticksOf(toggle(list, list[3]!))).toEqual([false, false, false, false])
  })

  it('keeps what the user has set, whichever answer comes later', () => {
    const page = (...ids: number[]) => ids.map(id => entry({ id, factorId: id }))
    const ticked = (...ids: number[]) =>
      ids.map(id => entry({ id, factorId: id, isChecked: true, isOwn: true }))
    const idsOf = (list: PlanBuildEntry[]) => list.map(({ id, isOwn }) => (isOwn ? -Number(id) : id))
    const slowAnswer = addPage([...page(1), ...ticked(2), ...page(3)], page(1, 2), true)
    expect(idsOf(slowAnswer)).toEqual([1, -2])
    // An earlier run of the app had set 2 and 4.
    const first = addPage(ticked(2, 4), page(1, 2), true)
    expect(idsOf(addPage(first, page(3, 4), false))).toEqual([1, -2, 3, -4])
  })

  it('takes a setting with the gateway’s direction, and drops the id', () => {
    const setting = {
      factorId: '2',
      balancePointValue: 7,
      defaultWeightLevel: 30,
      pupilDirection: 1,
      isReverse: true,
    }
    const answer = { pupilDirection: 2, pupilDirectionDesc: '看空', pupilDirectionCoefficientDesc: '1.0000%' }
    expect(configure([{ id: 1 }, { id: 2 }].map(entry), setting, answer)).toStrictEqual([
      { id: 1 },
      { ...setting, ...answer, isChecked: true, isOwn: true },
    ])
  })
})
