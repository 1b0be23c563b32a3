import { onScopeDispose, shallowReactive } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { onReturn } from '@/shell/page'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createLatest } from '@/utils/latest'
import { checkAnswer } from '@/utils/refusals'
import { recall, remember } from './remembered'

/**
 * The figures of a card, for one choice at a time: a period, a tab. The newest choice wins.
 * When its figures don't come, the card goes back to the choice that it has figures for.
 */
export function useFigures<Choice extends number, Figures extends object>(
  name: string,
  first: Choice,
  load: (choice: Choice) => Promise<ApiEnvelope<Figures | null>>,
) {
  const state = shallowReactive({
    chosen: first,
    answered: first,
    /** None until the first answer. */
    figures: recall<Partial<Figures>>(name),
    /** The figures are missing, or are those of an earlier visit: they could not be read. */
    isFailed: false,
  })

  const latest = createLatest()
  onScopeDispose(onSessionEnd(latest.cancel))

  let isRead = false

  async function read(choice: Choice) {
    const isLatest = latest.start()
    state.chosen = choice
    state.isFailed = false
    if (choice === state.answered) isRead = false
    try {
      const answer = await load(choice)
      if (!isLatest()) return
      if (!checkAnswer(answer)) return
      isRead = true
      state.answered = choice
      state.figures = answer.result ?? {}
      if (choice === first) remember(name, state.figures)
    } finally {
      if (isLatest()) {
        state.chosen = state.answered
        state.isFailed = !isRead
      }
    }
  }

  // Left open overnight, "today" is another day.
  onReturn(() => (state.figures || state.isFailed) && read(state.chosen))

  /** Nothing while the first figures are awaited, and a dash when they did not come: 0 would be a figure. */
  function textOf(field: keyof Figures, absent = '0') {
    if (state.figures) return String(state.figures[field] ?? absent)
    return state.isFailed ? '-' : undefined
  }

  return { state, read, textOf }
}
