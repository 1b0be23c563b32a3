import { expect, test } from 'vitest'
import { toGcj02 } from './mapDatum'

const shift = (longitude: number, latitude: number) => {
  const shifted = toGcj02({ longitude, latitude })
  return [shifted.longitude - longitude, shifted.latitude - latitude]
}

test('shifts a point as Chinese maps do', () => {
  const { longitude, latitude } = toGcj02({ longitude: 116.404, latitude: 39.915 })
  expect(longitude).toBeCloseTo(116.410244499, 8)
  expect(latitude).toBeCloseTo(39.916404281, 8)
})

test.each([
  ['上海', 121.47, 31.23],
  ['喀什', 75.99, 39.47],
  ['黑河', 127.49, 50.22],
  ['满洲里', 117.43, 49.58],
  ['二连浩特', 111.98, 43.65],
  ['瑞丽', 97.85, 24.01],
  ['东兴', 107.97, 21.55],
  ['三亚', 109.5, 18.25],
  ['厦门', 118.09, 24.48],
  ['香港', 114.17, 22.28],
])('shifts %s by some hundred metres', (_name, longitude, latitude) => {
  const metres = Math.hypot(...shift(longitude, latitude)) * 111_000
  expect(metres).toBeGreaterThan(100)
  expect(metres).toBeLessThan(1000)
})

test.each([
  ['首尔', 126.98, 37.57],
  ['河内', 105.85, 21.03],
  ['乌兰巴托', 106.9, 47.92],
  ['符拉迪沃斯托克', 131.9, 43.12],
  ['加德满都', 85.32, 27.71],
  ['圣保罗', -46.63, -23.55],
])('leaves %s where it is', (_name, longitude, latitude) => {
  expect(shift(longitude, latitude)).toEqual([0, 0])
})
