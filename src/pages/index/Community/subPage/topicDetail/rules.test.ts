import { expect, test } from 'vitest'
import type { TopicComment } from '@/api/social/topic'
import { countAfter, isShowDelComment } from './rules'

const deleted = { isDeleted: true } as TopicComment

test.each([
  ['alone', deleted, false, false],
  ['alone, to the owner of the topic', deleted, true, true],
  ['with an empty list of replies', { ...deleted, refCommentVOS: [] }, false, false],
  ['with a deleted reply', { ...deleted, refCommentVOS: [deleted] }, false, true],
])('a deleted comment %s', (_, comment, isMyTopic, isShown) =>
  expect(isShowDelComment(comment, isMyTopic)).toBe(isShown),
)

test('a count that came as a text is counted on, not appended to', () =>
  expect([countAfter('5', true), countAfter('5', false), countAfter(null, true)]).toEqual([6, 4, 1]))
