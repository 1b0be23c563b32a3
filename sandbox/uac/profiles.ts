import type { UserProfile } from '../../src/api/uac/user.ts'
import { mayRequestAgain } from '../im/friends.ts'
import type { State } from '../state.ts'
import { namesOf } from '../dictionaries.ts'

/** A person as `viewer` may see him. */
export function profileOf(state: State, userId: string, viewer: string): UserProfile | undefined {
  const { uac, im } = state
  const person = uac.people.find(other => other.userId === userId)
  if (!person) return undefined
  const company = uac.companies.find(({ groupId }) => groupId === person.groupId)
  const account = im.accounts.get(userId)?.profile
  const { tags, goodsCategory } = person
  return {
    ...person,
    faceUrl: account?.userAvatar ?? '',
    isShowMobile: true,
    groupName: company?.groupName ?? '',
    groupGrade: company?.groupGrade ?? 0,
    groupGradeDesc: company?.groupGradeDesc ?? '',
    isGroupIdentification: Boolean(company?.groupGrade),
    hasApplyJoinGroup: false,
    tags: tags.join('、'),
    tag: namesOf('user_tag', tags).join('、'),
    goodsCategory: goodsCategory.join('、'),
    goodsCategoryDesc: namesOf('focus_goods_category', goodsCategory).join('/'),
    addressProvinceId: '',
    addressCityId: '',
    allowType: account?.allowType ?? 1,
    isSpecialGuest: false,
    isOverThreeDay: mayRequestAgain(im, viewer, userId),
    isCompleteInfo: Boolean(person.selfSignature && person.addressCity),
    createdTime: '2024-03-18 09:30:00',
  }
}
