import { shallowReactive, watch } from 'vue'
import * as dictionaries from '@/api/dictionaries'
import type { LoadState } from '@/hooks/loadState'
import { createLatest } from '@/utils/latest'
import { accepted } from '@/utils/refusals'
import type { Origin } from './origin'

/** The plant numbers of a product's origin. A save waits for `known`: they decide whether it needs one. */
export function usePlants(originOf: () => Origin) {
  const latest = createLatest()
  const plants = shallowReactive({
    numbers: [] as string[],
    state: 'ready' as LoadState,
    known: Promise.resolve(),
    find: (): void => void (plants.known = load(originOf())),
  })

  async function load({ category, country }: Origin) {
    const isLatest = latest.start()
    plants.numbers = []
    plants.state = 'ready'
    if (!category || !country) return
    plants.state = 'loading'
    const answer = await accepted(dictionaries.plantNumbers({ category, country: String(country) }), {
      isSilent: true,
    })
    if (!isLatest()) return
    plants.numbers = answer?.result ?? []
    plants.state = answer ? 'ready' : 'failed'
  }
  watch(() => JSON.stringify(originOf()), plants.find, { immediate: true, flush: 'sync' })
  return plants
}

export type Plants = ReturnType<typeof usePlants>
