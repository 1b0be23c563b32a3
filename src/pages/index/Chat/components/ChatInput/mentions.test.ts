import { expect, it } from 'vitest'
import { findMentioned, findTypedAt, insertMention } from './mentions'

it.each([
  ['', '@', 1],
  ['你好', '你好@', 3],
  ['你好', '你@好', 2],
  ['@林 ', '@林 @', 4],
  ['@', '@@', 2],
  ['你好', '@', 1],
  ['mail', 'mail@', -1],
  ['7', '7@', -1],
  ['', '@林', -1],
  ['你好', '你好a', -1],
  ['你好@', '你好', -1],
  ['你@好', '你@', -1],
])('from "%s" to "%s"', (before, text, place) => expect(findTypedAt(text, before)).toBe(place))

it('a name stands behind its "@"', () => {
  expect(insertMention('问@多少', 2, { userId: '2', userName: '小林' })).toBe('问@小林 多少')
})

it('only mentions that are still there count, and each once', () => {
  const lin = { userId: '2', userName: '小林' }
  const zhou = { userId: '3', userName: '老周' }
  expect(findMentioned('@小林 有货吗', [lin, zhou, lin])).toEqual(['2'])
  expect(findMentioned('小林有货吗', [lin])).toEqual([])
})
