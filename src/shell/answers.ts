import type { Contact } from './addressBook'
import type { Place } from './location'
import type { WechatUser } from './oauth'

/**
 * What a phone can do and a browser can't, answered by the sandbox, so that every road can be walked.
 * A journey says it for itself: `window.__phone = { wechat: null }`. Null refuses, as a user would.
 */
export interface PhoneAnswers {
  wechat?: WechatUser | null
  contacts?: Contact[] | null
  location?: Place | null
  /** Whether the user goes through with it. */
  share?: boolean
  installer?: boolean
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

/** Undefined when nobody answers for the phone: the browser is asked. */
export async function toldAnswer<Name extends keyof PhoneAnswers>(name: Name) {
  if (!__SANDBOX__) return undefined
  const told = window.__phone?.[name]
  return told === undefined ? (await (fromSandbox ??= askSandbox()))[name] : told
}
