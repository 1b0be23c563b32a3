/** What factors say under a user's settings, each alone and weighed together. */
import { Direction, directionWords } from '../../src/api/info/factors.ts'
import { Refusal } from '../router.ts'
import { factors, type Factor } from './sample/factors.ts'
import { historyOf, latestOf } from './series.ts'
import type { Setting } from './state.ts'

export const findFactor = (id: unknown) => factors.find(factor => String(factor.id) === String(id))

export function demandFactor(id: unknown) {
  const factor = findFactor(id)
  if (!factor) throw new Refusal('因子不存在')
  return factor
}

export const valuesOf = ({ series }: Factor, now: number, days: number) =>
  historyOf(series, now, days).map(({ value }) => value)

/** Of a factor that the user has not configured. */
export const defaultSetting = ({ id, series }: Factor): Setting => ({
  factorId: id,
  balance: series.level,
  level: 3,
  isReverse: false,
})

/** How far the balance point lies from `value`, in percent of it: above 0 is long, below 0 short. */
function leanOf({ factorId, balance, isReverse }: Setting, value: number) {
  const isLongBelow = demandFactor(factorId).defaultPupilDirection === Direction.long
  return ((balance - value) / value) * 100 * (isLongBelow === isReverse ? -1 : 1)
}

function describeLean(lean: number) {
  const direction = lean > 0 ? Direction.long : lean < 0 ? Direction.short : Direction.flat
  return { direction, word: directionWords[direction]!, size: lean ? `${Math.abs(lean).toFixed(4)}%` : '0' }
}

const latestValue = (factor: Factor, now: number) => latestOf(factor.series, now).value

export function readingOf(setting: Setting, now: number) {
  const { direction, word, size } = describeLean(
    leanOf(setting, latestValue(demandFactor(setting.factorId), now)),
  )
  return {
    isPupilDirection: direction,
    isPupilDirectionDesc: word,
    pupilDirectionCoefficientDesc: size,
    weightLevelDesc: setting.level,
  }
}

const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0)

/** What the balance points are held against, by the key of `factor_compute_mode`. */
const references: Record<string, (factor: Factor, now: number) => number> = {
  10: latestValue,
  20: function yearMedian(factor, now) {
    const values = valuesOf(factor, now, 365).toSorted((one, other) => one - other)
    return values[Math.floor(values.length / 2)]!
  },
  30: function movingAverage(factor, now) {
    const values = valuesOf(factor, now, 60)
    return sumOf(values) / values.length
  },
}

/** The mean of the factors' leans, each counted by its weight. */
export function weigh(settings: Setting[], mode: unknown, now: number) {
  const referenceOf = references[Number(mode)]
  if (!referenceOf) throw new Refusal('计算方法不存在')
  const leans = settings.map(
    setting => setting.level * leanOf(setting, referenceOf(demandFactor(setting.factorId), now)),
  )
  const { direction, word, size } = describeLean(sumOf(leans) / sumOf(settings.map(({ level }) => level)))
  return { pupilDirection: direction, pupilDirectionDesc: word, result: size }
}
