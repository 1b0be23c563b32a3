import { getCurrentInstance } from 'vue'
import { namedCalls } from '@/api/endpoint'
import { onSessionEnd } from '@/shell/sessionEnd'
import { useUserInfo } from '@/store/modules/userInfo'

/** The oldest go first: a day of searching must not fill the phone. */
const MOST_ANSWERS = 300

/** As JSON, since every screen may change what it is given. */
const answers = new Map<string, string>()
onSessionEnd(() => answers.clear())

/** A number for each component, as two may read the same answer in different ways. */
const readers = new WeakMap<object, number>()
let lastReader = 0
const readerOf = (component: object) =>
  readers.get(component) ?? (readers.set(component, ++lastReader), lastReader)

/**
 * What this component has been answered in this session, so that it stands at once until the new answer comes.
 * It stays in memory.
 */
export function useSeen<Result>() {
  const instance = getCurrentInstance()
  const reader = instance ? readerOf(instance.type) : 0

  /** Sends the request. `seen` is the last answer to the same one. */
  function ask<Answer>(request: () => Answer) {
    const [answer, calls] = namedCalls(request)
    const key = `${useUserInfo().groupId} ${reader} ${calls}`
    const text = calls ? answers.get(key) : undefined
    return {
      answer,
      seen: text === undefined ? undefined : (JSON.parse(text) as Result & {}),
      /** Without a result, as after a refusal, the kept answer is forgotten. */
      keep(result?: Result | null) {
        answers.delete(key)
        if (!calls || result === undefined || result === null) return
        answers.set(key, JSON.stringify(result))
        if (answers.size > MOST_ANSWERS) answers.delete(answers.keys().next().value!)
      },
    }
  }
  return ask
}
