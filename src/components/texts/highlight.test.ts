import { expect, it } from 'vitest'
import { splitByKey } from './highlight'

/** The parts with their keywords in 【】. */
const mark = (content: string, key: string) =>
  splitByKey(content, key)
    .map(({ text, isKey }) => (isKey ? `【${text}】` : text))
    .join('')

it.each([
  ['阿根廷牛腱，乌拉圭牛腱', '牛腱', '阿根廷【牛腱】，乌拉圭【牛腱】'],
  ['板腱(带骨)', '(', '板腱【(】带骨)'],
  ['a.b aXb', 'a.b', '【a.b】 aXb'],
  ['<b>牛</b>', '<b>', '【<b>】牛</b>'],
  ['Beef beef', 'beef', 'Beef 【beef】'],
  ['到港\n\n到港', '港\n', '到【港\n】\n到港'],
  ['牛牛牛', '牛牛', '【牛牛】牛'],
  ['牛腱', '', '牛腱'],
  ['', '牛', ''],
])('in %j the keyword %j is marked: %j', (content, key, marked) => {
  expect(mark(content, key)).toBe(marked)
})
