/** What users change of their own account: the profile, the phone number, the real name; and closing it. */
import { randomUUID } from 'node:crypto'
import * as accountApi from '../../src/api/uac/account.ts'
import { ProfilePart } from '../../src/api/uac/account.ts'
import { demandKey } from '../dictionaries.ts'
import { storedPath } from '../files/state.ts'
import { changeProfile } from '../im/friends.ts'
import { emptyPerson, isOfficialName } from '../people.ts'
import { demandText, pick } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { dropApplication } from './companies.ts'
import { findCodeFault } from './smsCodes.ts'
import { findByMobile } from './tokens.ts'

type Identity = accountApi.Identity

const CLOSED_NAME = '已注销用户'
const REFUSES_FRIENDS = 2

/** Somebody whose identity is verified keeps the name, or takes the real one. */
export function demandName({ state, person, userId }: UserContext, typed: unknown) {
  const nickName = demandText(typed, '姓名不能为空')
  const realName = state.uac.identities.get(userId)?.name
  if (nickName !== person.nickName && realName && nickName !== realName)
    throw new Refusal('实名认证后不能修改姓名')
  if (isOfficialName(nickName)) throw new Refusal('该名称不能使用')
  return nickName
}

function changeBasics(context: UserContext, fields: accountApi.BasicFields) {
  const { state, person, userId } = context
  const nickName = 'nickName' in fields ? demandName(context, fields.nickName) : person.nickName
  const userAvatar = storedPath(fields.faceUrl ?? '')
  Object.assign(
    person,
    { nickName },
    pick(fields, ['groupPosition', 'selfSignature', 'isShowMobile', 'allowType']),
    pick(fields, ['addressProvince', 'addressProvinceId', 'addressCity', 'addressCityId']),
  )
  // The messaging service keeps a profile of its own, which follows.
  changeProfile(state.im, {
    userId,
    ...pick(fields, ['selfSignature', 'allowType']),
    ...(fields.nickName && { userName: nickName }),
    ...(userAvatar && { userAvatar }),
  })
}

export const demandKeys = (dictionary: string, keys: unknown[] = []) =>
  keys.map(key => demandKey(dictionary, key, '选项不存在'))

function demandCode({ state, header }: UserContext, { mobile = '', smsCode = '' }) {
  const fault = findCodeFault(state, mobile, smsCode, header('deviceId'))
  if (fault) throw new Refusal(fault)
}

const demandIdentity = ({ name, idCard }: Partial<Identity>): Identity => ({
  name: demandText(name, '请输入姓名'),
  idCard: demandText(idCard, '请输入身份证号').toUpperCase(),
})

/** The phone's face check is a simulation here, so one that was opened for this identity counts as passed. */
export function hasOpenedFaceCheck({ state, userId }: UserContext, identity: Identity) {
  const { name, idCard } = demandIdentity(identity)
  const opened = state.uac.faceChecks.get(userId)
  return opened?.name === name && opened.idCard === idCard
}

/** What the user has written stays, under no name. */
function closeAccount({ state: { uac, im, erp }, person, userId }: UserContext) {
  Object.assign(person, emptyPerson(userId, ''), { nickName: CLOSED_NAME })
  changeProfile(im, {
    userId,
    userName: CLOSED_NAME,
    userAvatar: '',
    selfSignature: '',
    allowType: REFUSES_FRIENDS,
  })
  for (const company of uac.companies) dropApplication(company, userId)
  for (const [openId, owner] of uac.wechatAccounts) if (owner === userId) uac.wechatAccounts.delete(openId)
  uac.identities.delete(userId)
  uac.faceChecks.delete(userId)
  erp.keptRegisters.delete(userId)
  uac.sessions = uac.sessions.filter(session => session.userId !== userId)
}

export function serveAccount({ serve }: Router<UserContext>) {
  serve(accountApi.modify, (context, change) => {
    if (change.type === ProfilePart.basics) changeBasics(context, change)
    else if (change.type === ProfilePart.identities)
      context.person.tags = demandKeys('user_tag', change.userTags)
    else if (change.type === ProfilePart.products && change.goodsCategoryList?.length)
      context.person.goodsCategory = demandKeys('focus_goods_category', change.goodsCategoryList)
    else throw new Refusal('请完善资料')
    return null
  })

  serve(accountApi.changeMobile, (context, { mobile = '', smsCode }) => {
    if (findByMobile(context.state, mobile)) throw new Refusal('该手机号已被注册')
    demandCode(context, { mobile, smsCode })
    context.person.mobileNo = mobile
    return null
  })

  serve(accountApi.close, (context, { cancelReason }) => {
    const { person, query } = context
    if (person.groupId) throw new Refusal('请先退出组织')
    if (query('mobile') !== person.mobileNo) throw new Refusal('手机号与当前账号不符')
    demandText(cancelReason, '请填写注销账号的原因')
    demandCode(context, { mobile: person.mobileNo, smsCode: query('smsCode') })
    closeAccount(context)
    return null
  })

  serve(accountApi.openFaceCheck, ({ state, userId }, identity) => {
    state.uac.faceChecks.set(userId, demandIdentity(identity))
    return { bizToken: randomUUID() }
  })

  serve(accountApi.confirmIdentity, (context, typed) => {
    const { identities } = context.state.uac
    const identity = demandIdentity(typed)
    if (context.person.isIdentification) throw new Refusal('您已通过实名认证')
    if (!hasOpenedFaceCheck(context, identity)) throw new Refusal('请先完成人脸识别')
    if ([...identities.values()].some(({ idCard }) => idCard === identity.idCard))
      throw new Refusal('该身份证号已被其他账号认证')
    identities.set(context.userId, identity)
    context.person.isIdentification = true
    return null
  })

  serve(accountApi.loadIdentity, ({ state, userId }) => {
    const identity = state.uac.identities.get(userId)
    if (!identity) throw new Refusal('您还未实名认证')
    return identity
  })
}
