import { expect, it } from 'vitest'
import {
  companyImageOf,
  isIdCard,
  isNewText,
  maskIdCard,
  maskMobile,
  maskName,
  organisationRouteOf,
  readKeys,
} from './rules'

it.each([
  [null, 'C'],
  [0, 'C'],
  [5, undefined],
  [10, 'B'],
  [30, 'B'],
  [35, undefined],
  [40, 'A'],
])('shows the grade %s with the company picture %s', (grade, letter) => {
  expect(companyImageOf(grade)?.at(-5)).toBe(letter)
})

it.each([
  [{ groupId: '601', hasApplyJoinGroup: true }, 'myOrganiz?id=601'],
  [{ groupId: '', hasApplyJoinGroup: true }, 'checkOrganiz'],
  [{ hasApplyJoinGroup: false }, 'joinOrganiz'],
  [{}, undefined],
])('leads %o to %s', (profile, page) => {
  expect(organisationRouteOf(profile)?.split('/').at(-1)).toBe(page)
})

it.each([
  [maskMobile, '13812345678', '138****5678'],
  [maskName, '𠮷小明', '*小明'],
  [maskIdCard, '31010119800101123X', '3101***********X'],
  [maskIdCard, '310101800101123', '3101***********'],
])('%o hides a part of %s, and shows nothing for nothing', (mask, text, shown) => {
  expect([mask(text), mask(null)]).toEqual([shown, ''])
})

it.each([
  ['31010119800101123x', true],
  ['310101800101123', true],
  ['31010119800101123A', false],
  ['3101011980010112', false],
])('takes %s for an identity number: %s', (text, isTaken) => {
  expect(isIdCard(text)).toBe(isTaken)
})

it.each([
  ['3、1', [3, 1]],
  ['', []],
  ['null', []],
  [undefined, []],
])('reads the keys of %j', (text, keys) => {
  expect(readKeys(text)).toEqual(keys)
})

it('sends no remark that is empty, zero or unchanged', () => {
  expect(['', '  ', '0.0', '老马', '007', '马总'].filter(text => isNewText(text, '老马'))).toEqual([
    '007',
    '马总',
  ])
})
