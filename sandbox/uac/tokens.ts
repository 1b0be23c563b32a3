import { randomUUID } from 'node:crypto'
import { FOR_CALLER } from '../../src/api/envelope.ts'
import type { TokenRecord } from '../../src/api/uac/user.ts'
import { welcome } from '../im/create.ts'
import { signUser } from '../im/signature.ts'
import { timeOf } from '../lists.ts'
import { emptyPerson } from '../people.ts'
import { Refusal } from '../router.ts'
import type { State } from '../state.ts'
import { findCodeFault } from './smsCodes.ts'

/** A new user needs one of these. */
const INVITE_CODES = new Set(['KS2024'])

export function openSession({ uac, im }: State, userId: string): TokenRecord {
  const tokens = { access_token: randomUUID(), refresh_token: randomUUID() }
  uac.sessions.push({ userId, ...tokens })
  return { ...tokens, userId, userSig: signUser(im, userId) }
}

export const findByMobile = ({ uac }: State, mobile: string) =>
  uac.people.find(({ mobileNo }) => mobileNo && mobileNo === mobile)

function register(state: State, mobileNo: string) {
  const { people } = state.uac
  const userId = String(Math.max(...people.map(person => Number(person.userId))) + 1)
  const person = { ...emptyPerson(userId, mobileNo), createdTime: timeOf(state.now()) }
  people.push(person)
  welcome(state.im, { userId })
  return person
}

/** The token endpoint: by a phone number and its code, or by a WeChat account that is bound to a number. */
export function grantTokens(state: State, grant: Partial<Record<string, string>>, deviceId: string) {
  if (grant.grant_type === 'wx_openid') {
    const userId = state.uac.wechatAccounts.get(grant.openId ?? '')
    if (!userId) throw new Refusal('该微信号未绑定手机号', FOR_CALLER)
    return openSession(state, userId)
  }
  if (grant.grant_type !== 'sms_code') throw new Refusal('不支持的登录方式')
  const { mobile = '', smsCode = '', invite_code = '' } = grant
  const person = findByMobile(state, mobile)
  if (!person && !INVITE_CODES.has(invite_code.toUpperCase())) throw new Refusal('邀请码不正确')
  const fault = findCodeFault(state, mobile, smsCode, deviceId)
  if (fault) throw new Refusal(fault)
  return openSession(state, (person ?? register(state, mobile)).userId)
}

/** An answer may be lost on its way: for so long the same tokens are traded once more. */
const AGAIN_MS = 60_000

/** Trades a session for a new one; the old tokens end. */
export function renewSession(state: State, refreshToken: string) {
  const { uac, now } = state
  uac.sessions = uac.sessions.filter(({ tradedAt = now() }) => now() - tradedAt < AGAIN_MS)
  const session = uac.sessions.find(({ refresh_token }) => refreshToken && refresh_token === refreshToken)
  if (!session) return undefined
  session.tradedAt ??= now()
  // A random token that nobody is told ends the old one.
  session.access_token = randomUUID()
  return openSession(state, session.userId)
}
