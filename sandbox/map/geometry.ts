import type { Position } from '../../src/api/map.ts'
import { phoneAnswers } from '../files/phone.ts'
import { Refusal } from '../router.ts'

const METRES_A_DEGREE = 111_195
const shrinkAt = (latitude: number) => Math.cos((latitude * Math.PI) / 180)

/** Where the sandbox's phone stands. */
export const HOME: Position = phoneAnswers.location!

/** So many metres to the east and to the north of it. */
export const fromHome = (east: number, north: number): Position => ({
  latitude: HOME.latitude + north / METRES_A_DEGREE,
  longitude: HOME.longitude + east / METRES_A_DEGREE / shrinkAt(HOME.latitude),
})

/** As if the earth were flat, which it is as far as "nearby" goes. */
export const metresBetween = (one: Position, other: Position) =>
  METRES_A_DEGREE *
  Math.hypot(one.latitude - other.latitude, (one.longitude - other.longitude) * shrinkAt(one.latitude))

export const nearestFirst = <Item extends Position>(items: Item[], from: Position) =>
  items.toSorted((one, other) => metresBetween(from, one) - metresBetween(from, other))

export function readPosition(given: { latitude?: unknown; longitude?: unknown }): Position {
  const [latitude, longitude] = [given.latitude, given.longitude].map(value => parseFloat(String(value)))
  if (!(Math.abs(latitude!) <= 90 && Math.abs(longitude!) <= 180)) throw new Refusal('位置不正确')
  return { latitude: latitude!, longitude: longitude! }
}
