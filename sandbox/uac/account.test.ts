import { expect, it } from 'vitest'
import * as account from '@/api/uac/account'
import * as user from '@/api/uac/user'
import { friends } from '../im/friends.ts'
import { SMS_CODE } from '../people.ts'
import { done, startSandbox } from '../testing.ts'
import { sampleIdCard } from './samples.ts'

const [OWNER, FREE] = ['20001', '20011']
const device = { deviceId: 1 }

async function proveNumber(mobile: string) {
  await done(user.sendCode.withHeaders(device)({ mobile }))
  return { mobile, smsCode: SMS_CODE }
}

it('changes only what it is sent, and keeps a hidden number from others', async () => {
  const { state, actAs } = startSandbox(FREE)
  const before = await done(user.loadProfile(FREE))
  await done(account.modify({ type: 1, nickName: '吴小倩', isShowMobile: false }))
  await done(account.modify({ type: 2, userTags: [] }))
  expect((await account.modify({ type: 3, goodsCategoryList: [0] })).message).toBe('选项不存在')
  expect(await done(user.loadProfile(FREE))).toEqual({
    ...before,
    nickName: '吴小倩',
    isShowMobile: false,
    tag: '',
    tags: '',
  })
  expect(state.im.accounts.get(FREE)!.profile.userName).toBe('吴小倩')
  actAs(OWNER)
  expect((await done(user.loadProfile(FREE))).mobileNo).toBe('')
})

it('keeps the names of the system’s accounts from everybody else', async () => {
  const { state } = startSandbox(FREE)
  for (const nickName of ['柯素客服', '【柯素 客服】01', '提报审批'])
    expect((await account.modify({ type: 1, nickName })).message).toBe('该名称不能使用')
  const me = state.im.accounts.get(FREE)!
  expect(friends.setSelfProfile(state.im, me, { userName: '柯素客服' }).code).not.toBe(0)
})

it('takes a portrait from its own store alone, whatever host the address names', async () => {
  const { state } = startSandbox(FREE)
  const me = state.im.accounts.get(FREE)!
  const theirs = 'https://theirs.example/me.png'
  expect((await account.modify({ type: 1, nickName: '吴小倩', faceUrl: theirs })).message).toBe(
    '请重新上传图片',
  )
  expect(() => friends.setSelfProfile(state.im, me, { userAvatar: theirs })).toThrow()
  expect(me.profile.userName).not.toBe('吴小倩')
  friends.setSelfProfile(state.im, me, { userAvatar: 'https://theirs.example/oss/files/me.png' })
  expect(me.profile.userAvatar).toBe('/oss/files/me.png')
})

it('confirms the identity that the face check was opened for, for one account, and then keeps the name', async () => {
  startSandbox(FREE)
  const [own, taken] = [
    { name: '吴晓倩', idCard: '330102199001011234' },
    { name: '沈国梁', idCard: sampleIdCard(OWNER) },
  ]
  await done(account.openFaceCheck(taken))
  expect((await account.confirmIdentity(own)).message).toBe('请先完成人脸识别')
  expect((await account.confirmIdentity(taken)).message).toContain('已被其他账号认证')
  await done(account.openFaceCheck(own))
  await done(account.confirmIdentity(own))
  await done(account.modify({ type: 1, nickName: own.name }))
  expect((await account.modify({ type: 1, nickName: '小吴' })).message).toContain('不能修改姓名')
  const profile = { nickName: '小吴', faceUrl: '', userTags: [1], goodsCategoryList: [1], allowType: 0 }
  expect((await user.finishBootstrap(profile as user.BootstrapRequest)).message).toContain('不能修改姓名')
})

it('moves to a free number, and closes the account with a code for the new one', async () => {
  const { actAs } = startSandbox(OWNER)
  const move = async (mobile: string) => account.changeMobile.withHeaders(device)(await proveNumber(mobile))
  const close = async (mobile: string) =>
    account.close.withQuery(await proveNumber(mobile), device)({ cancelReason: '转行' })
  expect((await close('13800000001')).message).toBe('请先退出组织')
  actAs(FREE)
  expect((await move('13800000001')).message).toBe('该手机号已被注册')
  await done(move('13912345678'))
  expect((await close('13800000011')).message).toBe('手机号与当前账号不符')
  await done(close('13912345678'))
  expect((await done(user.checkMobile('13912345678'))).isRegistered).toBe(false)
  await expect(user.loginAfter()).rejects.toMatchObject({ status: 401 })
})
