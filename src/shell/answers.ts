import type { Contact } from './addressBook'
import type { Place } from './location'
import type { WechatUser } from './oauth'

/**
 * Native functions that a browser lacks, simulated by the sandbox so that every flow can be tried.
 * A journey overrides them: `window.__phone = { wechat: null }`. Null refuses, as a user would.
 */
export interface PhoneAnswers {
  wechat?: WechatUser | null
  contacts?: Contact[] | null
  location?: Place | null
  /** Whether the user goes through with it. */
  share?: boolean
  installer?: boolean
  /** Whether the phone has a face check; the sandbox's is a simulation. */
  faceCheck?: boolean
}

declare global {
  interface Window {
    __phone?: PhoneAnswers
  }
}

let fromSandbox: Promise<PhoneAnswers> | undefined

async function askSandbox(): Promise<PhoneAnswers> {
  const response = await fetch('/oss/phone').catch(() => undefined)
  return response?.ok ? response.json() : {}
}

/** Undefined when nothing is simulated: the caller then uses the browser's API. */
export async function getSimulated<Name extends keyof PhoneAnswers>(name: Name) {
  if (!__SANDBOX__) return undefined
  const told = window.__phone?.[name]
  return told === undefined ? (await (fromSandbox ??= askSandbox()))[name] : told
}
