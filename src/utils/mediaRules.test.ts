import { expect, test } from 'vitest'
import { atHost, isAcceptedImage, isTooLarge } from './mediaRules'

test.each([
  ['_doc/17_1.jpeg', true],
  ['blob:http://phone/3f#.PNG', true],
  ['_doc/17_1.webp', false],
  ['IMG_0001.HEIC', false],
  ['_doc/png', false],
  ['_doc/a.jpg.exe', false],
])('accepts the image %s: %s', (path, isAccepted) => expect(isAcceptedImage(path)).toBe(isAccepted))

test('a video is large from the first byte above 5 MB', () => {
  expect([5_242_880, 5_242_881].map(isTooLarge)).toEqual([false, true])
})

test.each([
  ['http://files.cn:9000/v/a.mp4?x=http://files.cn:9000', 'https://cdn.cn/v/a.mp4?x=http://files.cn:9000'],
  ['/v/a.mp4', '/v/a.mp4'],
])('moves %s to the video host', (url, expected) => expect(atHost(url, 'https://cdn.cn')).toBe(expected))
