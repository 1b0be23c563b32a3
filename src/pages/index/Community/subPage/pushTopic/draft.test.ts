import { expect, test } from 'vitest'
import { emptyTopic, getGenera, isComplete, toDraft } from './draft'

test.each([
  ['', '', [], null],
  ['牛肉', '1', [1], 1],
  ['牛肉/羊肉/猪肉', '1、2', [1, 2], null],
])(
  'who follows "%s" (%s) chooses among %o, beginning with %o',
  (goodsCategoryDesc, goodsCategory, codes, chosen) => {
    const categories = getGenera({ goodsCategoryDesc, goodsCategory })
    expect(categories.map(({ value }) => value)).toEqual(codes)
    expect(isComplete({ ...emptyTopic(categories), title: '行情', contentPlain: '涨了' })).toBe(
      chosen !== null,
    )
  },
)

test('a topic is sent trimmed, and with `isVideo` only when it has media', () => {
  const form = { ...emptyTopic([{ text: '牛肉', value: 1 }]), title: ' 行情 ', contentPlain: '涨了\n' }
  expect(toDraft(form, [])).toMatchObject({ title: '行情', content: '涨了', contentPlain: '涨了' })
  expect(toDraft(form, [])).not.toHaveProperty('isVideo')
  expect([1, 3, 2].map(fileType => toDraft(form, [{ fileType, url: '' }]).isVideo)).toEqual([0, 1, 2])
})
