import type { createFiles } from '../files/state.ts'
import { people, SERVICE_USER_ID, SYSTEM_ACCOUNTS } from '../people.ts'
import { portraitOf } from '../portraits.ts'
import { postMessage } from './chats.ts'
import { greeting } from './samples/people.ts'
import { playSamples } from './samples/play.ts'
import { createImState, saveAccount, type ImState } from './state.ts'

type Files = ReturnType<typeof createFiles>

/** The messaging service on its first day: everybody has an account, and nobody has said a word. */
export function createQuietIm(now: () => number): ImState {
  const im = createImState(now)
  const addAccount = (userId: string, userName: string, rest = {}) =>
    saveAccount(im, {
      userId,
      userName,
      userAvatar: portraitOf(userId) ? `/oss/portraits/users/${userId}` : '',
      ...rest,
    })
  for (const [userId, name] of Object.entries(SYSTEM_ACCOUNTS)) addAccount(userId, name, { allowType: 2 })
  for (const { userId, nickName, selfSignature } of people) addAccount(userId, nickName, { selfSignature })
  return im
}

/** The messaging service with the sample conversations. */
export function createIm(now: () => number, files: Files): ImState {
  const im = createQuietIm(now)
  playSamples(im, files)
  return im
}

/** For somebody who has just registered. */
export function welcome(im: ImState, profile: Parameters<typeof saveAccount>[1]) {
  saveAccount(im, profile)
  postMessage(im, SERVICE_USER_ID, { userId: profile.userId }, { elemType: 1, textElem: { msg: greeting } })
}
