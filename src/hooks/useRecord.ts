import { ref, type Ref } from 'vue'
import { isAccepted, noResult, type ApiEnvelope } from '@/api/envelope'
import { createLatest } from '@/utils/latest'
import { checkAnswer, type RefusalOptions } from '@/utils/refusals'
import type { LoadState, ShownState } from './loadState'
import { retryOnline } from './retryOnline'
import { useSeen } from './useSeen'

interface RecordOptions<Result> extends RefusalOptions {
  /** Stands for an accepted answer without a result, which otherwise counts as a failure. */
  empty?: Result & {}
}

interface RecordLoader<State> {
  state: Ref<State>
  load: () => Promise<void>
  /** After an action that was refused or got no answer: the gateway's reason tells what became of the record. */
  readAgain: () => Promise<void>
}

/**
 * The record that a screen is about. It is `failed` when it never came; one that is shown already stays when it can't be
 * read anew. A slow earlier answer never replaces a newer one.
 */
export function useRecord<Result>(
  request: () => Promise<ApiEnvelope<Result>>,
  take: (result: Result & {}) => unknown,
  options?: RecordOptions<Result>,
): RecordLoader<LoadState>
/** `isReadOnly`: nothing is typed into it, so that what this session saw of it stands there first. `RecordState` tells. */
export function useRecord<Result>(
  request: () => Promise<ApiEnvelope<Result>>,
  take: (result: Result & {}) => unknown,
  options: RecordOptions<Result> & { isReadOnly: true },
): RecordLoader<ShownState>
export function useRecord<Result>(
  request: () => Promise<ApiEnvelope<Result>>,
  take: (result: Result & {}) => unknown,
  { isSilent, empty, isReadOnly = false }: RecordOptions<Result> & { isReadOnly?: boolean } = {},
): RecordLoader<LoadState> | RecordLoader<ShownState> {
  const state = ref<ShownState>('loading')
  const latest = createLatest()
  const ask = useSeen<Result>()

  async function read(tellsReason: boolean) {
    const isLatest = latest.start()
    if (state.value === 'failed') state.value = 'loading'
    try {
      const { answer: coming, seen, keep } = ask(request)
      if (seen && isReadOnly && state.value !== 'ready') {
        take(seen)
        state.value = 'seen'
      }
      const answer = await coming
      if (!isLatest()) return
      const result = isAccepted(answer) ? (answer.result ?? empty) : undefined
      if (isReadOnly) keep(result)
      if (result) {
        take(result)
        state.value = 'ready'
      } else {
        const { reason } = answer
        const refusal = tellsReason && reason ? { ...answer, message: reason } : answer
        checkAnswer(isAccepted(answer) ? noResult : refusal, { isSilent })
        if (state.value === 'seen') state.value = 'failed'
      }
    } finally {
      if (isLatest() && state.value === 'loading') state.value = 'failed'
      if (isLatest() && state.value === 'seen') state.value = 'stale'
    }
  }
  const load = () => read(false)
  // A form is read by its own loader.
  retryOnline(() => isReadOnly && (state.value === 'failed' || state.value === 'stale'), load)
  return { state, load, readAgain: () => read(true) }
}
