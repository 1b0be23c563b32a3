import { expect, it } from 'vitest'
import { describeSlide } from './recording'

it.each([
  [-40, '正在录音', true],
  [20, '正在录音', true],
  [21, '上划可取消', true],
  [100, '上划可取消', true],
  [101, '松开手指，取消发送', false],
])('a finger that moved up by %i px', (up, title, canSend) => {
  expect(describeSlide(up)).toEqual({ title, canSend })
})
