import { getCurrentScope, nextTick, onScopeDispose, shallowReactive } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { retryOnline } from '@/hooks/retryOnline'
import { useSeen } from '@/hooks/useSeen'
import { onReturn, onVisit } from '@/shell/page'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createLatest } from '@/utils/latest'
import { checkAnswer } from '@/utils/refusals'

/**
 * The figures of a card, for one choice at a time: a period, a tab. The newest choice wins.
 * When its figures don't come, the card goes back to the choice that it has figures for.
 */
export function useFigures<Choice extends number, Figures extends object>(
  first: Choice,
  load: (choice: Choice) => Promise<ApiEnvelope<Figures | null>>,
) {
  const state = shallowReactive({
    chosen: first,
    answered: first,
    /** None until the first answer. */
    figures: undefined as Partial<Figures> | undefined,
    /** The figures are those of an earlier choice or visit, and new ones are on their way. */
    isWaiting: false,
    /** The figures are missing, or are those of an earlier visit: they could not be read. */
    isFailed: false,
  })

  const latest = createLatest()
  onScopeDispose(onSessionEnd(latest.cancel))
  const ask = useSeen<Partial<Figures>>()

  let isRead = false

  function show(choice: Choice, figures: Partial<Figures>, isNew: boolean) {
    isRead = isNew
    state.answered = choice
    state.figures = figures
  }

  async function read(choice: Choice) {
    const isLatest = latest.start()
    const { answer: coming, seen, keep } = ask(() => load(choice))
    state.chosen = choice
    state.isFailed = false
    if (choice === state.answered) isRead = false
    if (seen) show(choice, seen, false)
    state.isWaiting = Boolean(state.figures)
    try {
      const answer = await coming
      if (!isLatest()) return
      if (!checkAnswer(answer)) return keep()
      const figures = answer.result ?? {}
      keep(figures)
      show(choice, figures, true)
    } finally {
      if (isLatest()) {
        state.chosen = state.answered
        state.isWaiting = false
        state.isFailed = !isRead
      }
    }
  }

  const isAnswered = () => Boolean(state.figures) || state.isFailed
  // Left open overnight, "today" is another day.
  onReturn(() => isAnswered() && read(state.chosen))
  // The way back from what the figures led to. The home draws its cards anew instead: this one is gone by then.
  const scope = getCurrentScope()
  onVisit(async () => {
    if (!isAnswered()) return
    await nextTick()
    if (scope?.active && !state.isWaiting) await read(state.chosen)
  })
  retryOnline(
    () => state.isFailed,
    () => read(state.chosen),
  )

  /** `undefined` until the first figures come, and a dash when they did not come: 0 would be a figure. */
  function textOf(field: keyof Figures, absent = '0') {
    if (state.figures) return String(state.figures[field] ?? absent)
    return state.isFailed ? '-' : undefined
  }

  return { state, read, textOf }
}
