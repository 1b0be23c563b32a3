import { shallowReactive, watch } from 'vue'
import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import { REFUSED_LIST } from '@/utils/dictionaries'
import { createLatest } from '@/utils/latest'
import { retryOnline } from './retryOnline'
import type { LoadState } from './loadState'
import { useSeen } from './useSeen'

export interface OptionsLoader {
  readonly state: LoadState
  load: () => Promise<void>
}

/** What a picker offers. Until `state` is `ready`, `list` is outdated. */
export interface Options<Option> extends OptionsLoader {
  readonly list: readonly Option[]
}

/** The list of a dictionary loader, or the gateway's answer. `undefined` leaves the list as it is. */
type Loaded<Option> = readonly Option[] | ApiEnvelope<Option[]> | undefined

function listIn<Option>(loaded: Loaded<Option>) {
  if (!loaded || !('code' in loaded)) return loaded
  return isAccepted(loaded) ? loaded.result : REFUSED_LIST
}

/**
 * The options of a picker, loaded at once and again whenever `source` changes. Those that this session has seen can be
 * chosen from meanwhile: they name what the gateway knows, and hardly ever change.
 */
export function useOptions<Source, Option>(
  source: () => Source,
  request: (source: Source) => Loaded<Option> | Promise<Loaded<Option>>,
): Options<Option> {
  const options = shallowReactive({ list: [] as readonly Option[], state: 'loading' as LoadState, load })
  const latest = createLatest()
  const ask = useSeen<readonly Option[]>()

  async function load() {
    const isLatest = latest.start()
    options.state = 'loading'
    try {
      const { answer, seen, keep } = ask(() => request(source()))
      if (seen) Object.assign(options, { list: seen, state: 'ready' })
      const list = listIn(await answer)
      if (!isLatest()) return
      if (list === REFUSED_LIST) {
        keep()
        options.state = 'failed'
        return
      }
      keep(list)
      options.list = list ?? options.list
      options.state = 'ready'
    } finally {
      if (isLatest() && options.state === 'loading') options.state = 'failed'
    }
  }

  retryOnline(() => options.state === 'failed', load)
  watch(() => JSON.stringify([source()]), load, { immediate: true })
  return options
}
