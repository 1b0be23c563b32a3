/** For tests of the sandbox: the app's own gateway calls, answered without a port. */
import '@/api/http'
import { expect, onTestFinished, vi } from 'vitest'
import type { ApiEnvelope } from '@/api/envelope'
import { setItem } from '@/shell/storage'
import { createSandbox } from './sandbox.ts'
import { createState } from './state.ts'

export const NOON = Date.parse('2025-06-18T12:00:00')

/** A fresh sandbox behind `fetch`. Calls are made as `userId` until `actAs` names another. */
export function startSandbox(userId: string, now = () => NOON) {
  const { gateway, state } = createSandbox(createState(now))
  vi.stubGlobal('fetch', (url: URL, init: RequestInit) => gateway.request(url.pathname + url.search, init))
  vi.spyOn(console, 'warn').mockReturnValue()

  function actAs(userId: string) {
    const access_token = `token of ${userId}`
    state.uac.sessions.push({ userId, access_token, refresh_token: '' })
    setItem('access_token', access_token)
  }
  actAs(userId)
  // Test files share one storage.
  onTestFinished(() => localStorage.clear())
  return { state, actAs }
}

/** The result of a call that must be accepted. */
export async function done<T>(answer: Promise<ApiEnvelope<T>>) {
  const { code, message, result } = await answer
  expect([code, message]).toEqual([200, '操作成功'])
  return result as T
}
