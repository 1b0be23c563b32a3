import { beforeEach, expect, test } from 'vitest'
import { useSearchHistory } from './useSearchHistory'

beforeEach(() => localStorage.clear())

test.each([
  [{}, ['牛腩', '牛腱', '羊排']],
  [{ limit: 2 }, ['牛腩', '牛腱']],
])('with %o the next visit finds %o', (settings, words) => {
  const history = useSearchHistory('words', settings)
  for (const word of ['牛腱', '羊排', '', '牛腱', '牛腩']) history.add(word)
  expect(useSearchHistory('words', settings).words).toEqual(words)
})

test('what is no list counts as no history, and removed words stay away', () => {
  localStorage.setItem('words', '{"a":1}')
  const history = useSearchHistory('words', { isPrefixed: false })
  history.add('牛腱')
  history.add('羊排')
  history.remove('牛腱')
  expect(localStorage.getItem('words')).toBe('["羊排"]')
})
