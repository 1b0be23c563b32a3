import type { NeedConfigFactor } from '@/api/info/factorPlans'
import { Direction, directionWords, type AppFactorDetail } from '@/api/info/factors'
import { normalizeMeasure } from '@/utils/typedNumber'

/** 1 to 5; the lowest for a factor that comes without a weight. */
export const levelOf = ({ weightLevel, weightLevelDesc }: AppFactorDetail) =>
  Number(weightLevelDesc) || Number(weightLevel) / 10 || 1

/** The setting that a factor comes with. */
export const settingOf = (factor: AppFactorDetail): NeedConfigFactor => ({
  balancePointValue: factor.balancePointValue,
  defaultWeightLevel: factor.weightLevel || levelOf(factor) * 10,
  pupilDirection: factor.pupilDirection,
  factorId: factor.id,
  isReverse: factor.isReverse,
})

/** What was typed as a balance point, which has two decimals. */
export const cleanBalance = (typed: string, before = '') =>
  normalizeMeasure(typed, before).replace(/^(\d*\.\d\d)\d+$/, '$1')

/** The balance point when its field is left. What is no number counts as 0. */
export function limitBalance(text: string, min: number, max: number) {
  const balance = Number(text) || 0
  return balance < min ? min : balance > max ? max : balance
}

/** What the factor would say; the gateway has the last word. `sense` is what a value below the balance says. */
export function previewReading(latest: number, balance: number, sense: number, isReverse: boolean) {
  const read = (direction: number, coefficient: string) => ({
    direction,
    word: directionWords[direction],
    coefficient,
  })
  if (balance === latest) return read(Direction.flat, '0')
  const isLong = balance > latest === (sense === Direction.long)
  const percent = Math.abs((latest - balance) / latest) * 100
  return read(
    isLong === isReverse ? Direction.short : Direction.long,
    Number.isFinite(percent) ? `${percent.toFixed(4)}%` : '-',
  )
}
