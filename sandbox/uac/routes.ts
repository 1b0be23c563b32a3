import * as userApi from '../../src/api/uac/user.ts'
import { storedPath } from '../files/state.ts'
import { saveAccount } from '../im/state.ts'
import { SERVICE_USER_ID } from '../people.ts'
import { pick } from '../records.ts'
import { Refusal } from '../router.ts'
import type { Area } from '../sandbox.ts'
import { servePages } from '../web/pages.ts'
import { demandKeys, demandName, serveAccount } from './account.ts'
import { finishReviews, serveCertification } from './certification.ts'
import { withCompany } from './companies.ts'
import { serveGroups } from './groups.ts'
import { serveMembers } from './members.ts'
import { serveRoles } from './roles.ts'
import { servePortraits } from './portraits.ts'
import { profileOf } from './profiles.ts'
import { codesOf, menusOf } from './rights.ts'
import { sendSmsCode } from './smsCodes.ts'
import { findByMobile, grantTokens, renewSession } from './tokens.ts'

const DEFAULT_FACE = '/static/img/information/default-user-img.png'

export const uac: Area = ({ gateway, state, open, user }) => {
  servePages(gateway)
  servePortraits(gateway, state)

  gateway.use((_, next) => {
    finishReviews(state)
    return next()
  })

  const member = user.within(withCompany)
  serveAccount(user)
  serveGroups(user)
  serveMembers(member)
  serveRoles(member)
  serveCertification(member)

  // Signing in
  open.serve(userApi.checkMobile, (_, mobile) => ({
    isInviteCheck: true,
    isRegistered: Boolean(findByMobile(state, mobile)),
  }))
  open.serve(userApi.sendCode, ({ header }, { mobile = '' }) => {
    if (!/^1[3-9]\d{9}$/.test(mobile)) throw new Refusal('手机号格式不正确')
    sendSmsCode(state, mobile, header('deviceId'))
    return null
  })
  open.serve(userApi.requestTokens, ({ header }, grant) => grantTokens(state, grant, header('deviceId')))
  open.serve(userApi.renewTokens, (_, { refreshToken = '' }) => {
    const result = renewSession(state, refreshToken)
    if (!result) throw new Refusal('登录已过期')
    return { result }
  })
  user.serve(userApi.bindWechat, ({ userId }, openId) => {
    const owner = state.uac.wechatAccounts.get(openId)
    if (owner && owner !== userId) throw new Refusal('该微信号已绑定其他手机号')
    state.uac.wechatAccounts.set(openId, userId)
    return null
  })

  // The user
  user.serve(userApi.loginAfter, ({ person }) => ({
    loginAuthDto: {
      ...pick(person, ['userId', 'mobileNo', 'nickName', 'groupId', 'isIdentification', 'isFinishBootstrap']),
      loginName: person.mobileNo,
      serviceUserId: SERVICE_USER_ID,
    },
    menuList: menusOf({ state, person }),
    authCodeSet: codesOf({ state, person }),
  }))
  user.serve(userApi.saveLocation, () => null)
  user.serve(userApi.loadProfile, ({ userId }, wanted) => {
    const profile = profileOf(state, wanted, userId)
    if (!profile) throw new Refusal('用户不存在')
    return profile
  })

  // The first profile
  user.serve(userApi.finishBootstrap, (context, profile) => {
    const { userId, person } = context
    const { faceUrl = '', userTags = [], goodsCategoryList = [], allowType = 0 } = profile
    if (!userTags.length || !goodsCategoryList.length) throw new Refusal('请完善资料')
    const nickName = demandName(context, profile.nickName)
    const userAvatar = storedPath(faceUrl)
    Object.assign(person, {
      nickName,
      tags: demandKeys('user_tag', userTags),
      goodsCategory: demandKeys('focus_goods_category', goodsCategoryList),
      allowType,
      isFinishBootstrap: true,
    })
    saveAccount(state.im, { userId, userName: nickName, userAvatar, allowType })
    return null
  })
  user.serve(userApi.loadRecommended, ({ userId: viewer }, { goodsCategoryList = [] }) => {
    const wanted = new Set(goodsCategoryList.map(Number))
    return state.uac.people
      .filter(
        ({ userId, nickName, goodsCategory }) =>
          nickName && userId !== viewer && goodsCategory.some(category => wanted.has(category)),
      )
      .map(({ userId }) => ({ ...profileOf(state, userId, viewer)!, id: userId }))
  })

  open.serve(userApi.loadConstant, (_, { key }) => {
    if (key !== 'app_default_face_url') throw new Refusal('常量不存在')
    return DEFAULT_FACE
  })
}
