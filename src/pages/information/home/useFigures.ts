import { onScopeDispose, shallowReactive } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createLatest } from '@/utils/latest'
import { checkAnswer } from '@/utils/refusals'
import { recall, remember } from './remembered'

/**
 * The figures of a card, for one question at a time: a period, a tab. The newest question wins.
 * A question without an answer gives way to the one that the figures belong to.
 */
export function useFigures<Question extends number, Figures extends object>(
  name: string,
  first: Question,
  load: (question: Question) => Promise<ApiEnvelope<Figures | null>>,
) {
  const state = shallowReactive({
    asked: first,
    answered: first,
    /** None until the first answer. */
    figures: recall<Partial<Figures>>(name),
  })

  const latest = createLatest()
  onScopeDispose(onSessionEnd(latest.cancel))

  async function ask(question: Question) {
    const isLatest = latest.start()
    state.asked = question
    try {
      const answer = await load(question)
      if (!isLatest()) return
      if (!checkAnswer(answer)) return
      state.answered = question
      state.figures = answer.result ?? {}
      if (question === first) remember(name, state.figures)
    } finally {
      if (isLatest()) {
        state.asked = state.answered
        state.figures ??= {}
      }
    }
  }

  return { state, ask }
}
