import type { BootstrapRequest, LoginAfterRecord, UserProfile } from '../../src/api/uac/user.ts'
import { codesOf, menusOf } from '../erp/rights.ts'
import { bodyOf, ok, refuse } from '../http.ts'
import { saveAccount } from '../im/state.ts'
import { SERVICE_USER_ID } from '../people.ts'
import type { Area } from '../sandbox.ts'
import { servePages } from '../web/pages.ts'
import { entriesOf } from './dictionaries.ts'
import { hangPortraits } from './portraits.ts'
import { profileOf } from './profiles.ts'
import { sendSmsCode } from './smsCodes.ts'
import { findByMobile, grantTokens, renewSession } from './tokens.ts'

const DEFAULT_FACE = '/static/img/information/default-user-img.png'

export const uac: Area = (gateway, state) => {
  const personOf = (userId: string) => state.uac.people.find(person => person.userId === userId)!
  servePages(gateway)
  hangPortraits(gateway, state)

  // Signing in
  gateway.get('/uac/noAuth/mobileRegisterCheck/:mobile', c =>
    ok(c, { isInviteCheck: true, isRegistered: Boolean(findByMobile(state, c.req.param('mobile'))) }),
  )
  gateway.post('/uac/auth/code/sms', c => {
    const { mobile = '' } = c.req.query()
    if (!/^1[3-9]\d{9}$/.test(mobile)) return refuse(c, '手机号格式不正确')
    sendSmsCode(state, mobile, c.req.header('deviceId') ?? '')
    return ok(c, null)
  })
  gateway.post('/uac/oauth/token', c => {
    const answer = grantTokens(state, c.req.query(), c.req.header('deviceId') ?? '')
    return 'tokens' in answer ? ok(c, answer.tokens) : refuse(c, answer.message, answer.code)
  })
  gateway.get('/uac/auth/user/refreshToken', c => {
    const tokens = renewSession(state, c.req.query('refreshToken') ?? '')
    return tokens ? ok(c, { result: tokens }) : refuse(c, '登录已过期')
  })
  gateway.get('/uac/wechat/bindOpenId/:openId', c => {
    const openId = c.req.param('openId')
    const owner = state.uac.wechatAccounts.get(openId)
    if (owner && owner !== c.var.userId) return refuse(c, '该微信号已绑定其他手机号')
    state.uac.wechatAccounts.set(openId, c.var.userId)
    return ok(c, null)
  })

  // The user
  gateway.post('/uac/user/loginAfter/1', c => {
    const { userId } = c.var
    const { mobileNo, nickName, groupId, isIdentification, isFinishBootstrap } = personOf(userId)
    const loginAuthDto = {
      userId,
      loginName: mobileNo,
      mobileNo,
      nickName,
      groupId,
      isIdentification,
      isFinishBootstrap,
      serviceUserId: SERVICE_USER_ID,
    }
    return ok<LoginAfterRecord>(c, {
      loginAuthDto,
      menuList: menusOf(userId),
      authCodeSet: codesOf(userId),
    })
  })
  gateway.post('/uac/user/saveUserLocation', c => ok(c, null))
  gateway.get('/uac/getUserInfoByUserId/:userId', c => {
    const profile = profileOf(state, c.req.param('userId'), c.var.userId)
    return profile ? ok<UserProfile>(c, profile) : refuse(c, '用户不存在')
  })

  // The first profile
  gateway.post('/uac/finishBootstrap', async c => {
    const {
      nickName = '',
      faceUrl = '',
      userTags = [],
      goodsCategoryList = [],
      allowType = 0,
    } = await bodyOf<BootstrapRequest>(c)
    if (!nickName || !userTags.length || !goodsCategoryList.length) return refuse(c, '请完善资料')
    const { userId } = c.var
    Object.assign(personOf(userId), {
      nickName,
      tags: userTags.map(Number),
      goodsCategory: goodsCategoryList.map(Number),
      isFinishBootstrap: true,
    })
    saveAccount(state.im, { userId, userName: nickName, userAvatar: faceUrl, allowType })
    return ok(c, null)
  })
  gateway.post('/uac/queryRecommendUser', async c => {
    const { goodsCategoryList = [] } = await bodyOf<{ goodsCategoryList: string[] }>(c)
    const wanted = new Set(goodsCategoryList.map(Number))
    const similar = state.uac.people.filter(
      ({ userId, nickName, goodsCategory }) =>
        nickName && userId !== c.var.userId && goodsCategory.some(category => wanted.has(category)),
    )
    return ok(
      c,
      similar.map(({ userId }) => ({ ...profileOf(state, userId, c.var.userId)!, id: userId })),
    )
  })

  // What everybody may read
  gateway.get('/uac/simple/getDictInCache', c => ok(c, entriesOf(c.req.query('key') ?? '')))
  gateway.get('/uac/simple/noAuth/getConsInCacheNoAuth', c =>
    c.req.query('key') === 'app_default_face_url' ? ok(c, DEFAULT_FACE) : refuse(c, '常量不存在'),
  )
}
