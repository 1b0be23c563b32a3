/** The lists of factors from which a plan is built. Every change gives a new list. */
import { isSameId } from '@/api/envelope'
import type { Coefficient, NeedConfigFactor, PlanBuildEntry } from '@/api/info/factorPlans'

/** An entry that has no setting yet may come with its `id` alone. */
export const factorIdOf = (entry: PlanBuildEntry) => entry.factorId ?? entry.id

export const isConfigured = (entry: PlanBuildEntry) => Number(entry.defaultWeightLevel) > 0

export const countChecked = (list: PlanBuildEntry[]) =>
  list.filter(entry => isConfigured(entry) && entry.isChecked).length

export const areAllChecked = (list: PlanBuildEntry[]) =>
  list.filter(isConfigured).every(entry => entry.isChecked)

export const toggle = (list: PlanBuildEntry[], tapped: PlanBuildEntry) =>
  list.map(entry =>
    isSameId(factorIdOf(entry), factorIdOf(tapped)) ? { ...entry, isChecked: !entry.isChecked } : entry,
  )

export function toggleAll(list: PlanBuildEntry[]) {
  const isChecked = !areAllChecked(list)
  return list.map(entry => (isConfigured(entry) ? { ...entry, isChecked } : entry))
}

export const configure = (
  list: PlanBuildEntry[],
  setting: NeedConfigFactor,
  coefficient: Coefficient | null,
) =>
  list.map((entry): PlanBuildEntry => {
    if (!isSameId(factorIdOf(entry), setting.factorId)) return entry
    const { id: _id, ...configured } = { ...entry, ...setting, ...coefficient, isChecked: true }
    return configured
  })
