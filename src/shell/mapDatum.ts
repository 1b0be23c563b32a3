/** Chinese maps are drawn in GCJ-02, which is shifted against the satellites' WGS-84 inside the country. */

export interface Point {
  latitude: number
  longitude: number
}

/** The mainland with Hainan, clockwise from the west: longitude, latitude. */
// prettier-ignore
const outline = [
  [73.4, 39.4], [80.2, 42.1], [80.0, 45.1], [82.4, 45.2], [83.0, 47.2], [85.5, 47.2], [87.8, 49.2], [91.0, 46.8],
  [91.0, 45.2], [97.2, 42.8], [105.0, 41.6], [109.5, 42.4], [111.9, 43.75], [112.1, 45.0], [119.8, 46.7],
  [118.5, 47.9], [115.6, 47.9], [116.7, 49.85], [119.3, 50.3], [121.0, 53.4], [125.5, 53.1], [127.6, 50.25],
  [130.8, 48.8], [131.0, 47.7], [134.8, 48.4], [133.1, 45.1], [131.1, 44.8], [130.6, 42.4], [128.1, 42.0],
  [124.4, 40.05], [123.0, 36.0], [123.5, 30.5], [120.3, 25.6], [118.0, 23.0], [114.5, 21.8], [111.5, 19.5],
  [110.0, 17.8], [108.3, 18.5], [108.0, 21.5], [106.7, 22.0], [105.3, 23.3], [104.0, 22.45], [101.7, 21.1],
  [99.2, 22.1], [97.7, 23.85], [98.7, 27.5], [95.4, 29.1], [91.7, 27.7], [88.9, 27.3], [86.0, 27.9], [81.0, 30.2],
  [78.5, 32.5], [78.0, 35.5], [75.0, 36.8],
] as const

function isInChina({ latitude, longitude }: Point) {
  let isInside = false
  outline.forEach(([x, y], index) => {
    const [previousX, previousY] = outline.at(index - 1)!
    const isBetween = y > latitude !== previousY > latitude
    if (isBetween && longitude < x + ((latitude - y) / (previousY - y)) * (previousX - x))
      isInside = !isInside
  })
  return isInside
}

const EARTH_RADIUS = 6_378_245
const ECCENTRICITY = 0.006_693_421_622_965_943
const { PI, sin, cos, sqrt, abs } = Math

/** The offset is a polynomial plus sine terms, each with an amplitude and a period. */
type Waves = [height: number, length: number][]

const ripples: Waves = [
  [20, 1 / 6],
  [20, 1 / 2],
]
const northWaves: Waves = [
  [20, 1],
  [40, 3],
  [160, 12],
  [320, 30],
]
const eastWaves: Waves = [
  [20, 1],
  [40, 3],
  [150, 12],
  [300, 30],
]

const sumWaves = (value: number, waves: Waves) =>
  waves.reduce((sum, [height, length]) => sum + (height * sin((value / length) * PI) * 2) / 3, 0)

export function toGcj02(point: Point): Point {
  if (!isInChina(point)) return { latitude: point.latitude, longitude: point.longitude }
  const x = point.longitude - 105
  const y = point.latitude - 35
  const shared = 0.1 * x * y + sumWaves(x, ripples)
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.2 * sqrt(abs(x)) + shared + sumWaves(y, northWaves)
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * sqrt(abs(x)) + shared + sumWaves(x, eastWaves)
  const angle = (point.latitude / 180) * PI
  const bend = 1 - ECCENTRICITY * sin(angle) ** 2
  const metresNorth = (EARTH_RADIUS * (1 - ECCENTRICITY)) / (bend * sqrt(bend))
  const metresEast = (EARTH_RADIUS / sqrt(bend)) * cos(angle)
  return {
    latitude: point.latitude + (north * 180) / (metresNorth * PI),
    longitude: point.longitude + (east * 180) / (metresEast * PI),
  }
}
