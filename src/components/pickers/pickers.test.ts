import { describe, expect, it } from 'vitest'
import { atTime, datesOf, toValue } from './dates'
import { pickerOptions } from './pickerOptions'
import { chosenOf, positionOf } from './selectorRules'
import { fold, hasUnlistedKey, isAmong, toggle, withKeys } from './tags'

describe('selector', () => {
  const plain = { label: '', value: '' }
  const labelled = { label: 'label', value: 'value' }
  it.each([
    ['a number by its text', pickerOptions.timePeriod, 2, labelled, 1],
    ['a text by its number', pickerOptions.timePeriod2, '2', labelled, 1],
    ['no unknown value', pickerOptions.timePeriod, 9, labelled, -1],
    ['plain texts', ['箱', '吨'], '吨', plain, 1],
    ['plain options of the same kind only', [1, 2], '2', plain, -1],
    ['whole records', [{ id: 1 }, { id: 2 }], { id: 2 }, plain, 1],
  ])('finds %s', (_, options, chosen, fields, position) => {
    expect(positionOf(options, chosen, fields)).toBe(position)
  })

  it.each([
    [0, []],
    ['', []],
    [false, []],
    ['2', ['2']],
    [
      [1, 2],
      [1, 2],
    ],
  ])('takes %j as the choice %j', (value, chosen) => expect(chosenOf(value)).toEqual(chosen))
})

describe('tags', () => {
  const tags = [1, 2, 3, 4, 5].map(id => ({ id }))
  const keys = (list: { id: unknown }[]) => list.map(({ id }) => id)

  it('folds only what does not fit, and gives the last cell to "more"', () => {
    expect([fold(tags, 4).shown.length, fold(tags, 4).rest.length]).toEqual([3, 2])
    expect([fold(tags, 5).shown.length, fold(tags, 5).rest.length]).toEqual([5, 0])
  })

  it('keeps the order of the taps, and never empties a single choice', () => {
    const tap = (chosen: { id: unknown }[], position: number, isSingle = false) =>
      toggle<{ id: unknown }>(chosen, tags[position]!, 'id', isSingle)
    const several = tap(tap([], 2), 0)
    expect(keys(several)).toEqual([3, 1])
    expect(keys(tap(several, 2))).toEqual([1])
    expect(keys(tap(tap([], 2, true), 2, true))).toEqual([3])
    // A key of the other kind is another one's, though it shows as chosen.
    expect(keys(tap([{ id: '1' }], 0))).toEqual(['1', 1])
    expect(isAmong([{ id: '1' }], { id: 1 }, 'id')).toBe(true)
  })

  it('binds one key or several, in the order of the tags', () => {
    expect(keys(withKeys(tags, ['3', 1], 'id'))).toEqual([1, 3])
    expect(keys(withKeys(tags, 2, 'id'))).toEqual([2])
    expect(withKeys(tags, '', 'id')).toEqual([])
  })

  it('tells a stored key that the tags lack from no choice', () => {
    for (const lacking of [99, ['1', '99']]) expect(hasUnlistedKey(tags, lacking, 'id')).toBe(true)
    for (const fine of ['1', [1, 2], [], '', 0, '0', null])
      expect(hasUnlistedKey(tags, fine, 'id')).toBe(false)
  })
})

describe('dates', () => {
  const day = new Date(2024, 3, 18, 9, 30)

  it('reads texts and moments, and leaves out what is neither', () => {
    expect(datesOf(['2024-04-18 09:30:00', day.getTime(), '', 'soon'])).toEqual([day, day])
    expect(datesOf('2024-04-18')).toEqual([new Date(2024, 3, 18)])
  })

  it('answers in the form that the screen keeps', () => {
    const evening = atTime(day, '20:15')
    expect(toValue(evening, 'date')).toBe('2024-04-18')
    expect(toValue(evening, 'datetime')).toBe('2024-04-18 20:15:00')
    expect(toValue(evening, 'datetimerange', 'timestamp')).toBe(new Date(2024, 3, 18, 20, 15).getTime())
  })
})
