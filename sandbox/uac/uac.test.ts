import { beforeEach, describe, expect, it, vi } from 'vitest'
import * as user from '@/api/uac/user'
import { refreshToken, keepSessionWith } from '@/api/http'
import { getItem, setItem } from '@/shell/storage'
import { SMS_CODE } from '../people.ts'
import { createSandbox } from '../sandbox.ts'
import { createState } from '../state.ts'

const DEVICE = 1718683200000
const KNOWN = '13800000001'
const UNKNOWN = '13912345678'
const noon = Date.parse('2025-06-18T12:00:00')
let now = noon

beforeEach(() => {
  now = noon
  const { gateway } = createSandbox(createState(() => now))
  vi.stubGlobal('fetch', (url: URL, init: RequestInit) => gateway.request(url.pathname + url.search, init))
  vi.spyOn(console, 'warn').mockReturnValue()
  setItem('access_token', '')
})

const keep = ({ access_token, refresh_token }: user.TokenRecord) => {
  setItem('access_token', access_token)
  setItem('refresh_token', refresh_token)
}

async function signIn(mobile: string, { smsCode = SMS_CODE, deviceId = DEVICE, invite_code = '' } = {}) {
  const answer = await user.requestTokens.withHeaders({ noAuth: 1, deviceId })({
    grant_type: 'sms_code',
    mobile,
    smsCode,
    invite_code,
  })
  if (answer.code === 200) keep(answer.result!)
  return answer
}

describe('signing in by phone', () => {
  it('needs a code that was asked for, by the same device, a short while ago, and once', async () => {
    expect((await signIn(KNOWN)).message).toBe('请先获取验证码')
    await user.sendCode.withHeaders({ deviceId: DEVICE })({ mobile: KNOWN })
    expect((await signIn(KNOWN, { deviceId: 1 })).message).toBe('请先获取验证码')
    expect((await signIn(KNOWN, { smsCode: '000000' })).message).toBe('验证码错误')
    expect((await signIn(KNOWN)).code).toBe(200)
    expect((await signIn(KNOWN)).message).toBe('请先获取验证码')
    await user.sendCode.withHeaders({ deviceId: DEVICE })({ mobile: KNOWN })
    now += 6 * 60_000
    expect((await signIn(KNOWN)).message).toBe('验证码已过期，请重新获取')
  })

  it('takes in a new user with an invite code, who then completes the first profile', async () => {
    expect((await user.checkMobile(UNKNOWN)).result).toEqual({ isInviteCheck: true, isRegistered: false })
    await user.sendCode.withHeaders({ deviceId: DEVICE })({ mobile: UNKNOWN })
    expect((await signIn(UNKNOWN)).message).toBe('邀请码不正确')
    const { userId } = (await signIn(UNKNOWN, { invite_code: 'KS2024' })).result!
    expect((await user.loginAfter()).result!.loginAuthDto.isFinishBootstrap).toBe(false)

    const faceUrl = (await user.loadConstant({ key: 'app_default_face_url' })).result!
    const nothing = {
      addressProvince: null,
      addressProvinceId: null,
      addressCity: null,
      addressCityId: null,
      groupPosition: null,
      mobileNo: null,
      selfSignature: null,
    }
    await user.finishBootstrap({
      ...nothing,
      nickName: '王小虎',
      faceUrl,
      userTags: [1, 2],
      goodsCategoryList: [3],
      allowType: 0,
      type: 4,
    })
    expect((await user.loginAfter()).result!.loginAuthDto.isFinishBootstrap).toBe(true)
    const profile = (await user.loadProfile(userId)).result!
    expect(profile).toMatchObject({ nickName: '王小虎', faceUrl, tags: '1、2', goodsCategoryDesc: '猪肉' })
    const names = (await user.loadRecommended({ goodsCategoryList: ['3'] })).result!.map(
      ({ nickName }) => nickName,
    )
    expect(names).toEqual(['陈嘉豪'])
  })
})

it('signs in a WeChat account once it is bound to a number', async () => {
  const byWechat = () =>
    user.requestTokens.withHeaders({ noAuth: 1 })({ grant_type: 'wx_openid', openId: 'a/b' })
  expect((await byWechat()).code).toBe(9999100)
  await user.sendCode.withHeaders({ deviceId: DEVICE })({ mobile: KNOWN })
  await signIn(KNOWN)
  await user.bindWechat('a/b')
  expect((await byWechat()).result!.userId).toBe('20001')
})

it('renews a session, for an answer that was lost once more, and ends the old one', async () => {
  await user.sendCode.withHeaders({ deviceId: DEVICE })({ mobile: KNOWN })
  await signIn(KNOWN)
  const old = {
    access_token: getItem<string>('access_token'),
    refresh_token: getItem<string>('refresh_token'),
  }
  const expire = vi.fn()
  keepSessionWith({ ownsLogin: () => true, keepTokens: keep, loadUser: user.loginAfter, expire })
  expect(await refreshToken()).toBe(true)
  expect(getItem('access_token')).not.toBe(old.access_token)
  now += 40_000
  setItem('refresh_token', old.refresh_token)
  expect(await refreshToken()).toBe(true)
  now += 20_000
  setItem('refresh_token', old.refresh_token)
  expect(await refreshToken()).toBe(false)
  expect(expire).toHaveBeenCalledOnce()
})
