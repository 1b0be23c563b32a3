import { expect, it } from 'vitest'
import { createChoice } from './choice'

const rowsOf = (...ids: (string | number)[]) => ids.map(id => ({ id, name: `no ${id}` }))

it('keeps several rows through pages and searches, in the order of the list', () => {
  const choice = createChoice('id', true, [345, '12', '99'])
  const first = rowsOf('12', '34', '45')
  choice.meet(first)
  expect(first.map(choice.has)).toEqual([true, false, false])

  choice.tap(first[2]!)
  const found = rowsOf('345', '7')
  choice.meet(found)
  choice.tap(found[1]!)
  choice.tap(found[0]!)
  choice.tap(found[0]!)
  expect(choice.answer([...found])).toEqual([...found, first[0], { id: '99' }, first[2]])

  for (const row of [...found, first[0]!, first[2]!]) choice.tap(row)
  expect(choice.answer(found)).toEqual([{ id: '99' }])
})

it('answers the one row that was chosen last, or nothing', () => {
  const rows = rowsOf('1', '2')
  const choice = createChoice('id', false, '2')
  expect(choice.answer(rows)).toBeNull()
  choice.meet(rows)
  expect(choice.answer(rows)).toBe(rows[1])
  choice.tap(rows[0]!)
  choice.tap(rows[0]!)
  expect(rows.map(choice.has)).toEqual([true, false])
  expect(choice.answer([])).toBe(rows[0])
  expect(createChoice('id', false, null).answer(rows)).toBeNull()
})
