import { onScopeDispose, shallowReactive } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { showToast } from '@/shell/feedback'
import { onSessionEnd } from '@/shell/sessionEnd'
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
  const { value, isFromToday } = recall<Figures>(name)
  const state = shallowReactive({
    asked: first,
    answered: first,
    figures: value as Partial<Figures> | undefined,
    /** Until then the figures are those of another day, and only give the card its shape. */
    isKnown: isFromToday,
  })

  let newest = 0
  const forget = () => void newest++
  onScopeDispose(onSessionEnd(forget))
  onScopeDispose(forget)

  const show = (figures: Partial<Figures>) => Object.assign(state, { figures, isKnown: true })

  async function ask(question: Question) {
    const mine = ++newest
    state.asked = question
    try {
      const { code, message, result } = await load(question)
      if (mine !== newest) return
      if (code !== 200) return showToast(message)
      state.answered = question
      show(result ?? {})
      if (question === first) remember(name, result ?? {})
    } finally {
      if (mine === newest) {
        state.asked = state.answered
        if (!state.isKnown) show({})
      }
    }
  }

  return { state, ask }
}
