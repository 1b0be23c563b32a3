import type { UserProfile } from '../../src/api/uac/user.ts'
import { mayRequestAgain } from '../im/friends.ts'
import { columnists } from '../social/columnists.ts'
import type { State } from '../state.ts'
import { faceOf, findCompany, findJoinRequest, findPerson } from './companies.ts'
import { namesOf } from '../dictionaries.ts'

/** A person as `viewer` may see him. */
export function profileOf(state: State, userId: string, viewer: string): UserProfile | undefined {
  const person = findPerson(state, userId)
  if (!person) return undefined
  const company = findCompany(state, person.groupId)
  const { tags, goodsCategory } = person
  return {
    ...person,
    faceUrl: faceOf(state, userId),
    mobileNo: person.isShowMobile || userId === viewer ? person.mobileNo : '',
    groupName: company?.groupName ?? '',
    groupGrade: company?.groupGrade ?? 0,
    groupGradeDesc: company?.groupGradeDesc ?? '',
    isGroupIdentification: Boolean(company?.groupGrade),
    hasApplyJoinGroup: Boolean(findJoinRequest(state, userId)),
    tags: tags.join('、'),
    tag: namesOf('user_tag', tags).join('、'),
    goodsCategory: goodsCategory.join('、'),
    goodsCategoryDesc: namesOf('focus_goods_category', goodsCategory).join('/'),
    isSpecialGuest: userId in columnists,
    isOverThreeDay: mayRequestAgain(state.im, viewer, userId),
    isCompleteInfo: Boolean(person.selfSignature && person.addressCity),
    createdTime: person.createdTime ?? '2024-03-18 09:30:00',
  }
}
