/**
 * What a message says of something that others keep: a person, a price, an earlier message. Its sender could write
 * anything, so they are asked. Until they answer, the reader has the sender's words, marked as such.
 */
import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { isExpected } from '@/shell/expected'
import { onSessionEnd } from '@/shell/sessionEnd'
import { onLineBack } from './lineBack'

/** `open`: no answer yet. `denied`: they know of no such thing. */
export type Standing = 'open' | 'confirmed' | 'denied'

const FRESH_MS = 60_000
/**
 * A busy gateway refuses just like one that knows of no such thing: only a second refusal counts, and who is denied is asked
 * about again, after twice the time.
 */
const ASK_AGAIN_MS = 3000

/** A message that comes back into view has its answer at once. */
const answers = new Map<string, { fact: object; time: number }>()
onSessionEnd(() => answers.clear())
export const forgetFact = (name: string) => void answers.delete(name)

/** `find` answers what `name` stands for, or undefined when there is none; it rejects while nobody can be asked. */
export function useClaim<Fact extends object>(name: string, find: () => Promise<Fact | undefined>) {
  const known = answers.get(name)
  const fact = shallowRef(known?.fact as Fact | undefined)
  const standing = ref<Standing>(known ? 'confirmed' : 'open')

  const scope = getCurrentScope()!
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  async function check(tries = 0) {
    clearTimeout(timer)
    let isNone = false
    try {
      const answer = await find()
      isNone = !answer
      if (answer) {
        fact.value = answer
        answers.set(name, { fact: answer, time: performance.now() })
      }
    } catch (error) {
      if (!isExpected(error)) throw error
    }
    if (fact.value) return void (standing.value = 'confirmed')
    if (tries && isNone) standing.value = 'denied'
    if (scope.active) timer = setTimeout(check, ASK_AGAIN_MS * 2 ** tries, tries + 1)
  }

  if (!known || performance.now() - known.time > FRESH_MS) void check()
  const askAgain = () => standing.value !== 'confirmed' && check()
  onLineBack(askAgain)
  return { fact, standing }
}
