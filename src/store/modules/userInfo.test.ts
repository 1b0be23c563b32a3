import { beforeEach, expect, test, vi } from 'vitest'
import type { LoginAuthDto } from '@/api/uac/user'
import { onSessionEnd } from '@/shell/sessionEnd'
import { getItem, setItem } from '@/shell/storage'
import { useUserInfo } from './userInfo'

vi.mock('@/shell/navigation', () => ({ openLogin: vi.fn(), isOnTop: () => false }))

// A logout asks until the gateway has ended the old tokens, and would do so for ever.
beforeEach(() => void vi.stubGlobal('fetch', async () => new Response(null, { status: 401 })))

const tokensOf = (userId: string) => ({ access_token: 'a', refresh_token: 'r', userId, userSig: 's' })

test('after an expired login, only the same user finds his traces', () => {
  const forget = vi.fn()
  onSessionEnd(forget)
  useUserInfo().setUserInfo(tokensOf('20001'))
  setItem('buySearchHistory', ['牛腱子'])
  // Earlier versions have kept it as the gateway wrote it.
  setItem('userId', 20001)
  useUserInfo().setUserInfo(tokensOf('20001'))
  expect(getItem('buySearchHistory')).toEqual(['牛腱子'])
  expect(forget).not.toHaveBeenCalled()

  useUserInfo().setUserInfo(tokensOf('20002'))
  expect(getItem('buySearchHistory')).toBe('')
  expect(getItem('userId')).toBe('20002')
  expect(forget).toHaveBeenCalledOnce()
})

test('an expired login leaves nothing on the phone that tells whose it was', async () => {
  useUserInfo().setUserInfo(tokensOf('20001'))
  const names = { loginName: '沈国梁', nickName: '沈国梁', mobileNo: '沈国梁', groupId: '沈国梁' }
  useUserInfo().setAfterUserInfo({ ...names, userId: '20001' } as LoginAuthDto)
  setItem('userInfo', { userName: '沈国梁' })
  await useUserInfo().expire()
  expect(JSON.stringify({ ...localStorage })).not.toContain('沈国梁')
})

test('the end of a session forgets the WeChat name', async () => {
  useUserInfo().setWechatInfo({ avatarUrl: 'face.png', nickName: '老沈' })
  await useUserInfo().leaveSession()
  expect(useUserInfo().wechatInfo.nickName).toBe('')
})
