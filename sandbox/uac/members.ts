/** The people of an organisation, for those who manage them: reviews, roles and removal. */
import * as membersApi from '../../src/api/uac/groupMembers.ts'
import { RoleCode } from '../../src/api/uac/roles.ts'
import { isSameId, type Id } from '../../src/api/envelope.ts'
import { handOver } from '../erp/colleagues.ts'
import { matches, timeOf } from '../lists.ts'
import { booksOf } from '../erp/state.ts'
import { pageOf } from '../http.ts'
import { areFriends } from '../im/friends.ts'
import type { Person } from '../people.ts'
import { findEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import type { State } from '../state.ts'
import { PEOPLE_PAGE } from './catalog.ts'
import {
  applicationsOf,
  demandStaff,
  dismiss,
  dropApplication,
  faceOf,
  findPerson,
  giveRole,
  membersOf,
  roleOf,
  roleWithCode,
  type Application,
  type MemberContext,
  type MemberRouter,
} from './companies.ts'
import { demandMenu } from './rights.ts'
import { demandOpenRole } from './roles.ts'

const { ListType } = membersApi

const GONE = '申请不存在或已被处理'
/** An application never changes: it waits, or it is gone. */
const APPLICATION_VERSION = 1

const toPerson = (state: State, { userId, nickName, mobileNo }: Person) => ({
  id: userId,
  nickName,
  mobileNo,
  faceUrl: faceOf(state, userId),
})

const toApplicant = (state: State, { id, userId, sentAt }: Application) => ({
  ...toPerson(state, findPerson(state, userId)!),
  applyId: id,
  applyDate: timeOf(sentAt),
})

const kindOf = (type?: number) => (type === ListType.joining ? 'join' : 'quit')

function listRows(
  { state, company, userId, now }: MemberContext,
  type?: number,
): membersApi.GroupMemberRow[] {
  if (type !== ListType.members)
    return applicationsOf(company, kindOf(type), now).map(entry => toApplicant(state, entry))
  return membersOf(state, company).map(person => ({
    ...toPerson(state, person),
    roleName: roleOf(company, person.userId)?.roleName,
    isGroupCreator: person.userId === company.creatorId,
    isSelf: person.userId === userId,
    isFriend: areFriends(state.im, userId, person.userId),
  }))
}

function demandApplicant({ state, company, now }: MemberContext, kind: Application['kind'], userId?: Id) {
  if (!applicationsOf(company, kind, now).some(entry => isSameId(entry.userId, userId)))
    throw new Refusal(GONE)
  return findPerson(state, userId)!
}

export function serveMembers(member: MemberRouter) {
  const { serve } = member.within(context => {
    demandMenu(context, PEOPLE_PAGE)
    return context
  })

  serve(membersApi.list, (context, query) =>
    pageOf(
      listRows(context, query.type).filter(row => matches(query.keyword, row.nickName, row.mobileNo)),
      query,
    ),
  )

  serve(membersApi.remove, (context, { userId }) => {
    dismiss(context.company, demandStaff(context, userId))
    return null
  })

  serve(membersApi.giveRole, (context, { userId, roleId }) => {
    giveRole(context.company, demandStaff(context, userId).userId, demandOpenRole(context.company, roleId))
    return null
  })

  serve(membersApi.reviewJoin, (context, { userId, roleId, isApproved }) => {
    const { company } = context
    const person = demandApplicant(context, 'join', userId)
    if (isApproved === 1) {
      const role = roleId ? demandOpenRole(company, roleId) : roleWithCode(company, RoleCode.default)
      giveRole(company, person.userId, role)
      person.groupId = company.groupId
    }
    dropApplication(company, person.userId)
    return null
  })

  serve(membersApi.loadApplication, ({ state, company, now }, { applyId, type }) => ({
    ...toApplicant(state, findEntry(applicationsOf(company, kindOf(type), now), applyId)),
    groupId: company.groupId,
    applyVersion: APPLICATION_VERSION,
  }))

  serve(membersApi.reviewQuit, (context, { userId, groupId, version, associateId, isApproved }) => {
    const { state, company } = context
    if (!isSameId(groupId, company.groupId) || version !== APPLICATION_VERSION) throw new Refusal(GONE)
    const leaver = demandApplicant(context, 'quit', userId)
    if (isApproved === 1) {
      const heir = findPerson(state, associateId)
      if (associateId && (heir === leaver || heir?.groupId !== company.groupId))
        throw new Refusal('交接人不在组织中')
      if (heir) handOver(booksOf(state, company.groupId), leaver.userId, heir, context.now)
      dismiss(company, leaver)
    }
    dropApplication(company, leaver.userId)
    return null
  })
}
