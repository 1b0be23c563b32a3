import { people, SYSTEM_ACCOUNTS } from '../people.ts'
import { createImState, saveAccount, type ImState } from './state.ts'

/** The messaging service on its first day: everybody has an account, and nobody has said a word. */
export function createIm(now: () => number): ImState {
  const im = createImState(now)
  for (const [userId, userName] of Object.entries(SYSTEM_ACCOUNTS))
    saveAccount(im, { userId, userName, allowType: 2 })
  for (const { userId, nickName, selfSignature } of people)
    saveAccount(im, { userId, userName: nickName, selfSignature })
  return im
}
