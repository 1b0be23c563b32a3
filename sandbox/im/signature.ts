import { createHmac, timingSafeEqual } from 'node:crypto'
import { DAY_MS } from '../durations.ts'
import type { ImState } from './state.ts'

const WEEK_MS = 7 * DAY_MS

const seal = (im: ImState, text: string) => createHmac('sha256', im.secret).update(text).digest('base64url')

/** What the gateway hands out with the tokens: it signs the user in to messages and calls. */
export function signUser(im: ImState, userId: string) {
  const text = `${encodeURIComponent(userId)}.${im.now() + WEEK_MS}`
  return `${text}.${seal(im, text)}`
}

/** Whose signature it is; an empty text when it is forged or too old. */
export function readSignature(im: ImState, signature: unknown) {
  const [userId = '', end = '', mark = ''] = String(signature).split('.')
  const expected = Buffer.from(seal(im, `${userId}.${end}`))
  const given = Buffer.from(mark)
  const isGenuine = given.length === expected.length && timingSafeEqual(given, expected)
  return isGenuine && Number(end) > im.now() ? decodeURIComponent(userId) : ''
}
