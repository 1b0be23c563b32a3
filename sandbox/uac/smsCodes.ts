import { SMS_CODE } from '../people.ts'
import type { State } from '../state.ts'

const GOOD_FOR_MS = 5 * 60_000

/** Every number gets the same code, but only after it was asked for. */
export const sendSmsCode = ({ uac, now }: State, mobile: string, deviceId: string) =>
  void uac.smsCodes.set(mobile, { code: SMS_CODE, deviceId, sentAt: now() })

/** Why the code does not prove that the number belongs to the device; `undefined` when it does. It proves it once. */
export function findCodeFault({ uac, now }: State, mobile: string, code: string, deviceId: string) {
  const sent = uac.smsCodes.get(mobile)
  if (!sent || sent.deviceId !== deviceId) return '请先获取验证码'
  if (now() - sent.sentAt > GOOD_FOR_MS) return '验证码已过期，请重新获取'
  if (sent.code !== code) return '验证码错误'
  uac.smsCodes.delete(mobile)
  return undefined
}
