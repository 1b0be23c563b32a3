import { expect, test } from 'vitest'
import { districtOf } from './districts'

test.each([
  ['上海市浦东新区保税区1号', '上海市浦东新区'],
  ['广东省东莞市冻品市场', '广东省东莞市'],
  ['内蒙古自治区呼和浩特市', '内蒙古自治区'],
  ['世纪大道88号', ''],
])('%s lies in "%s"', (address, district) => expect(districtOf(address)).toBe(district))
