import type { UserProfile } from '@/api/uac/user'
import { buildRoute } from '@/shell/routes'
import { withPlainSigns } from '@/utils/typedNumber'

/** Any field may be absent. */
export type Profile = Partial<UserProfile>

/** The picture of the company badge; none for a grade that lies between the classes. */
export function companyImageOf(grade: number | null | undefined) {
  if (!grade) return '/static/icon/user/companyC.png'
  if (grade >= 40) return '/static/icon/user/companyA.png'
  return grade >= 10 && grade <= 30 ? '/static/icon/user/companyB.png' : undefined
}

/** Where "my organisation" leads; nowhere while the profile does not say. */
export function organisationRouteOf({ groupId, hasApplyJoinGroup }: Profile) {
  if (groupId) return buildRoute('/pages/my/myOrg/myOrganiz', { id: groupId })
  if (typeof hasApplyJoinGroup !== 'boolean') return undefined
  return hasApplyJoinGroup ? '/pages/my/myOrg/checkOrganiz' : '/pages/my/myOrg/joinOrganiz'
}

export const realNameRouteOf = ({ isIdentification }: Profile) =>
  isIdentification ? '/pages/my/userData/approve/yesApprove' : '/pages/my/userData/approve/onApprove'

type Text = string | null | undefined

export const maskMobile = (mobile: Text) => (mobile ? `${mobile.slice(0, 3)}****${mobile.slice(7)}` : '')

export const maskName = (name: Text) => (name ? `*${[...name].slice(1).join('')}` : '')

/** Eleven asterisks take the place of the thirteen characters after the fourth. */
export const maskIdCard = (idCard: Text) =>
  idCard ? `${idCard.slice(0, 4)}${'*'.repeat(11)}${idCard.slice(17)}` : ''

/** People copy the number in groups. */
export const readIdCard = (typed: string) => withPlainSigns(typed).replace(/[\s-]/g, '')

export const isIdCard = (text: string) => /^(\d{15}|\d{17}[\dXx])$/.test(text)

/** A value that came in the route, where some openers write an absent one as "null". */
export const readValue = (text: Text) => (text && text !== 'null' ? text : '')

/** Dictionary keys that were joined by "、". */
export const readKeys = (text: Text) => readValue(text).split('、').filter(Boolean).map(Number)

/** Whether a name, signature or remark has changed and is not blank. "0" counts as blank, too. */
export const isNewText = (text: string, before: string) => Number(text) !== 0 && text !== before
