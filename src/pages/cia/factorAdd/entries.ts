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

const isSame = (one: PlanBuildEntry) => (other: PlanBuildEntry) =>
  isSameId(factorIdOf(one), factorIdOf(other))

/** One more page of the gateway's, which takes back nothing that the user has set. The first one begins the list anew. */
export function addPage(list: PlanBuildEntry[], rows: PlanBuildEntry[], isFirst: boolean) {
  const own = list.filter(entry => entry.isOwn)
  const page = rows.map(row => own.find(isSame(row)) ?? row)
  const others = (isFirst ? own : list).filter(entry => !rows.some(isSame(entry)))
  return isFirst ? [...page, ...others] : [...others, ...page]
}

export const toggle = (list: PlanBuildEntry[], tapped: PlanBuildEntry) =>
  list.map(entry => (isSame(tapped)(entry) ? { ...entry, isChecked: !entry.isChecked, isOwn: true } : entry))

export function toggleAll(list: PlanBuildEntry[]) {
  const isChecked = !areAllChecked(list)
  return list.map(entry => (isConfigured(entry) ? { ...entry, isChecked, isOwn: true } : entry))
}

export const configure = (
  list: PlanBuildEntry[],
  setting: NeedConfigFactor,
  coefficient: Coefficient | null,
) =>
  list.map((entry): PlanBuildEntry => {
    if (!isSameId(factorIdOf(entry), setting.factorId)) return entry
    const { id: _id, ...configured } = { ...entry, ...setting, ...coefficient, isChecked: true, isOwn: true }
    return configured
  })

/** What a save sends. */
export const chosenOf = (list: PlanBuildEntry[]) =>
  list.filter(entry => entry.isChecked).map(({ isOwn: _, ...entry }) => entry)
