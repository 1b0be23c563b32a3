/**
 * Values that move like a market's, from a fixed seed. Each is a function of its day alone: nothing is stored,
 * yesterday's price stays what it was, and tomorrow brings a new one.
 */
import dayjs from 'dayjs'
import { FALL, RISE } from '../../src/api/info/shared.ts'
import { DAY_MS } from '../durations.ts'

export interface Series {
  /** Series of one seed move alike. */
  seed: string
  /** What the values wander around. */
  level: number
  /** How far they wander within a year, as a share of the level. */
  swing?: number
  /** The smallest change that is quoted. */
  tick?: number
  /** The seed of a wider market that pulls the series along. */
  market?: string
}

/** `day` counts the days since 1970. */
export interface Point {
  day: number
  value: number
}

/** In days: waves of every length add up to a random walk that never strays for good. */
const WAVES = [1, 2, 5, 11, 23, 47, 97, 199, 401]

export const dayNumber = (time: number) => Math.floor((time + dayjs(time).utcOffset() * 60_000) / DAY_MS)
export const dateOf = (day: number) => new Date(day * DAY_MS).toISOString().slice(0, 10)
const isWeekend = (day: number) => new Date(day * DAY_MS).getUTCDay() % 6 === 0

const hashOf = (text: string) => [...text].reduce((hash, sign) => Math.imul(hash, 31) + sign.charCodeAt(0), 7)

/** From -1 to 1, the same for the same two numbers. */
function dice(seed: number, place: number) {
  let bits = Math.imul(seed, 0x2c1b3c6d) ^ Math.imul(place, 0x297a2d39)
  for (const shift of [15, 12, 15]) bits = Math.imul(bits ^ (bits >>> shift), 0x5bd1e995)
  return bits / 2 ** 31
}

function wander(seed: number, day: number) {
  let sum = 0
  for (const length of WAVES) {
    const place = Math.floor(day / length)
    const [from, to] = [dice(seed + length, place), dice(seed + length, place + 1)]
    sum += (from + (to - from) * (day / length - place)) * (length / 401) ** 0.6
  }
  return sum
}

/** The values of the trading days among the last `days` up to `now`, the oldest first. */
export function historyOf(
  { seed, level, swing = 0.14, tick = 0.01, market }: Series,
  now: number,
  days: number,
) {
  const [own, wider] = [hashOf(seed), hashOf(market ?? seed)]
  const today = dayNumber(now)
  const points: Point[] = []
  for (let day = today - days + 1; day <= today; day++) {
    if (isWeekend(day)) continue
    const value = level * Math.exp((swing * (wander(own, day) + wander(wider, day))) / 2)
    points.push({ day, value: Number((Math.round(value / tick) * tick).toFixed(6)) })
  }
  return points
}

const format = new Intl.NumberFormat('zh-CN', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
/** 5,230.00 */
export const showValue = (value: number) => format.format(value)
const showChange = (change: number) => `${change > 0 ? '+' : ''}${showValue(change)}`

/** The last value, and how it differs from the one before. */
export function latestOf(series: Series, now: number) {
  const [before, last] = historyOf(series, now, 5).slice(-2) as [Point, Point]
  const change = last.value - before.value
  const ratio = (change / before.value) * 100
  return {
    ...last,
    ratio,
    adValueDesc: showChange(change),
    adRatioDesc: `${showChange(ratio)}%`,
    isAdValue: change > 0 ? RISE : change < 0 ? FALL : 0,
  }
}

/** One candle for each period; `periodOf` tells which days belong together. */
export function candlesOf(points: Point[], periodOf: (day: number) => unknown) {
  const periods = new Map<unknown, Point[]>()
  for (const point of points)
    periods.set(periodOf(point.day), [...(periods.get(periodOf(point.day)) ?? []), point])
  return [...periods.values()].map(period => {
    const values = period.map(({ value }) => value)
    return {
      day: period.at(-1)!.day,
      mean: Number((values.reduce((sum, value) => sum + value) / values.length).toFixed(2)),
      candle: [values[0]!, values.at(-1)!, Math.min(...values), Math.max(...values)],
    }
  })
}
