import { expect, it, test } from 'vitest'
import { readKeyword, takeNumber, takeText } from './typedText'

it.each([
  ['青岛海港冷链', '', 4, '青岛海港', true],
  ['青岛海港冷', '青岛海港', 4, '青岛海港', true],
  // Pasted into the middle, it pushes nothing out.
  ['青岛很大的海港', '青岛海港', 6, '青岛很大海港', true],
  ['一二三😀', '', 4, '一二三', true],
  // A loaded text may be longer than the field allows.
  ['一二三四', '一二三四五', 3, '一二三四', false],
  ['一二三四五六七', '', undefined, '一二三四五六七', false],
  ['\u202a陈记牛羊肉\u202c\u200b', '', 5, '陈记牛羊肉', false],
  ['👨‍👩‍👧一家', '', undefined, '👨‍👩‍👧一家', false],
])('of "%s" after "%s", a field for %s takes "%s"', (typed, before, limit, text, isCut) => {
  const taken = takeText(typed, before, limit)
  expect(taken.text).toBe(text)
  expect(Boolean(taken.refusal)).toBe(isCut)
})

it.each([
  ['+86 139 1234 5678', 11, '13912345678'],
  // As a phone's contacts copy it.
  ['\u202d139 1234 5678\u202c', 11, '13912345678'],
  ['0086-139-1234-5678', 11, '13912345678'],
  ['8613912345678', 11, '13912345678'],
  ['【柯素】您的验证码是246810，5分钟内有效', 6, '246810'],
  ['王经理 139-1234-5678', 11, '13912345678'],
  ['138‑0000‑0001', 11, '13800000001'],
  ['138.0000.0001', 11, '13800000001'],
  ['0532-8888 6666', 20, '0532-88886666'],
  ['6222 0210 0112 3456 789', 20, '6222021001123456789'],
  ['6222-0210-0112-3456-789', 20, '6222021001123456789'],
])('%s in a field for %s is the number %s', (typed, limit, text) =>
  expect(takeNumber(typed, '', limit)).toEqual({ text }),
)

it.each([
  ['￥1,200', '', '1200'],
  ['1,200', '333142.5', '1200'],
  ['1,200', '1234', '1200'],
  // The user may have meant a point.
  ['1,200', '1,20', '1,200'],
  ['1,200', '1,2000', '1,200'],
])('%s after "%s" is the amount %s', (typed, before, text) =>
  expect(takeNumber(typed, before, 10, true)).toEqual({ text }),
)

test('a form that is checked shows a long number whole when it was pasted, and takes no more keys', () => {
  const take = (typed: string, before: string) => takeNumber(typed, before, 4, true, true)
  expect(take('0.985', '')).toEqual({ text: '0.985' })
  expect(take('0.985', '0.98').text).toBe('0.98')
})

it.each([
  ['139123456789', '13912345678', 11, false],
  ['1234567.891', '', 10, true],
  // An amount's minus is no punctuation.
  ['-123456789', '', 9, true],
])('%s is no number for a field that holds "%s"', (typed, before, limit, isAmount) => {
  const taken = takeNumber(typed, before, limit, isAmount)
  expect(taken.text).toBe(before)
  expect(taken.refusal).toContain(String(limit))
})

it.each([
  ['139 0000 1497', '13900001497'],
  [' +86 139‑0000‑1497', '13900001497'],
  ['0532-8888 6666', '0532-88886666'],
  ['6222 0210 0112 3456 789', '6222021001123456789'],
  ['2024 04', '2024 04'],
  ['\u202a陈记\u202c', '陈记'],
  ['XSD20240418-0007 ', 'XSD20240418-0007 '],
])('a search for "%s" looks for "%s"', (typed, keyword) => expect(readKeyword(typed)).toBe(keyword))
