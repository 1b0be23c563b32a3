import { shallowReactive } from 'vue'
import * as dictionaries from '@/api/dictionaries'
import { isAccepted } from '@/api/envelope'
import { createLatest } from '@/utils/latest'
import type { Origin } from './origin'

/** The plant numbers of the newest origin. A save waits for `known`: they decide whether it needs one. */
export function usePlants() {
  const latest = createLatest()
  const plants = shallowReactive({
    numbers: [] as string[],
    known: Promise.resolve(),
    find: (origin: Origin): void => void (plants.known = load(origin)),
  })

  async function load({ category, country }: Origin) {
    const isLatest = latest.start()
    plants.numbers = []
    if (!category || !country) return
    const answer = await dictionaries
      .plantNumbers({ category, country: String(country) })
      .catch(() => undefined)
    if (isLatest() && isAccepted(answer)) plants.numbers = answer.result ?? []
  }
  return plants
}
