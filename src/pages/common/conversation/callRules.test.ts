import { expect, test } from 'vitest'
import { showClock } from '@/utils/numbers'
import { arrangePeople, cutPages, isOverWithout, readCall, type Stage } from './callRules'

test('the query names the participants, and a broken one nobody', () => {
  const query = { type: '0', user: '["2","3"]', calltype: '2', group: 'g1' } as const
  expect(readCall(query)).toEqual({ stage: 'invited', others: ['2', '3'], calltype: 2, group: 'g1' })
  expect(readCall({ type: '1', user: '[', calltype: '1' })).toEqual({
    stage: 'calling',
    others: [],
    calltype: 1,
    group: '',
  })
})

test.each<[who: string, stage: Stage, others: string[], isOver: boolean]>([
  ['guest', 'invited', ['inviter'], false],
  ['inviter', 'invited', ['guest'], true],
  ['inviter', 'connected', ['guest'], false],
  ['guest', 'calling', ['second'], false],
  ['guest', 'calling', [], true],
])('when the %s leaves somebody who is %s, with %j still there: over %s', (who, stage, others, isOver) => {
  expect(isOverWithout(who, { stage, others }, 'inviter')).toBe(isOver)
})

test.each<[stage: Stage, calltype: 1 | 2, group: string, large: string, small: string]>([
  ['calling', 1, '', 'a own', ''],
  ['connected', 1, '', 'a own', ''],
  ['invited', 2, '', 'a', ''],
  ['connected', 2, '', '', ''],
  ['calling', 1, 'g1', 'own', 'a b'],
  ['invited', 2, 'g1', 'a', 'b own'],
  ['connected', 2, 'g1', '', ''],
])(
  '%s, call type %i, group "%s": portraits of "%s", smaller ones of "%s"',
  (stage, calltype, group, ...shown) => {
    const people = group ? ['a', 'b', 'own'] : ['a', 'own']
    const arranged = arrangePeople({ stage, calltype, group }, people)
    expect(arranged.map(names => names.join(' '))).toEqual(shown)
  },
)

test.each([
  [1, [1]],
  [3, [3]],
  [4, [3, 1]],
  [7, [3, 4]],
  [8, [3, 4, 1]],
])('%i others fill pages of %j', (count, sizes) => {
  const others = Array.from({ length: count }, (_, index) => String(index))
  expect(cutPages(others).map(page => page.length)).toEqual(sizes)
  expect(cutPages(others).flat()).toEqual(others)
})

test('the clock shows hours only when there are any', () => {
  expect([59, 187, 3725].map(showClock)).toEqual(['00:59', '03:07', '01:02:05'])
})
