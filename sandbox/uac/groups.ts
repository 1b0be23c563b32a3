/** The life of an organisation: found, joined, edited, left, handed over and dissolved. */
import * as groupApi from '../../src/api/uac/group.ts'
import { isSameId } from '../../src/api/envelope.ts'
import { RoleCode } from '../../src/api/uac/roles.ts'
import { matches, timeOf } from '../lists.ts'
import { dissolveBooks, foundBooks } from '../erp/state.ts'
import { pageOf } from '../http.ts'
import { isOfficialName } from '../people.ts'
import { claimEntry, demandText, pick, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import type { State } from '../state.ts'
import { auditStatusOf } from './certification.ts'
import {
  apply,
  applicationsOf,
  createCompany,
  demandStaff,
  dismiss,
  dropApplication,
  faceOf,
  findCompany,
  findJoinRequest,
  findPerson,
  giveRole,
  JOIN_EXPIRES_MS,
  membersOf,
  roleOf,
  roleWithCode,
  withCompany,
  type MemberContext,
  type Organisation,
} from './companies.ts'
import { demandRight } from './rights.ts'

const EDITABLE = ['groupFaceUrl', 'memo', 'isShowFounder', 'isShowHiring', 'isOpenData'] as const

const nameOf = (state: State, userId: string) => findPerson(state, userId)?.nickName ?? ''

const toRow = (state: State, company: Organisation): groupApi.GroupRow => ({
  ...pick(company, ['id', 'groupName', 'groupFaceUrl']),
  creator: nameOf(state, company.creatorId),
})

const toRecord = (state: State, company: Organisation): groupApi.OrgGroup => ({
  ...toRow(state, company),
  ...pick(company, [...EDITABLE, 'version', 'creatorId', 'groupGrade', 'groupGradeDesc']),
  createdTime: timeOf(company.createdAt),
  lastOperator: nameOf(state, company.lastOperatorId),
  auditStatus: company.certification && auditStatusOf(company.certification),
  isApproved: 1,
})

function demandFreeName({ uac }: State, typed: unknown, own?: Organisation) {
  const name = demandText(typed, '组织名称不能为空')
  if (isOfficialName(name)) throw new Refusal('该名称不能使用')
  if (uac.companies.some(other => other !== own && other.groupName === name))
    throw new Refusal('组织名称已存在')
  return name
}

function demandFreedom({ state, person }: UserContext) {
  if (person.groupId) throw new Refusal('您已加入组织')
  const waiting = findJoinRequest(state, person.userId)
  if (waiting) throw new Refusal(`您已申请加入${waiting.company.groupName}，请先取消申请`)
}

function demandCreator({ company, userId }: MemberContext) {
  if (company.creatorId !== userId) throw new Refusal('只有组织创建者可以进行此操作')
}

function found(context: UserContext, draft: Partial<groupApi.OrgGroup>) {
  const { state, person, now } = context
  demandFreedom(context)
  const groupName = demandFreeName(state, draft.groupName)
  const groupId = String(++state.uac.lastGroupId)
  const company = createCompany({ groupId, groupName, groupGrade: 0, groupGradeDesc: '' }, person.userId, now)
  state.uac.companies.push(Object.assign(company, pick(draft, EDITABLE)))
  person.groupId = groupId
  foundBooks(state, groupId, person.userId)
}

function edit(context: MemberContext, record: Partial<groupApi.OrgGroup>) {
  demandRight(context, 'uac:group:save')
  const company = claimEntry([context.company], record)
  const groupName = demandFreeName(context.state, record.groupName, company)
  Object.assign(company, pick(record, EDITABLE), { groupName, lastOperatorId: context.userId })
  touch(company, context.now)
}

export function serveGroups(user: Router<UserContext>) {
  const member = user.within(withCompany)

  user.serve(groupApi.loadMine, ({ state, person, userId }) => {
    const company = findCompany(state, person.groupId)
    const waiting = findJoinRequest(state, userId)
    return {
      myGroup: company ? toRecord(state, company) : null,
      isGroupCreator: company?.creatorId === userId,
      faceUrl: company ? faceOf(state, company.creatorId) : '',
      myGroupApplyVoList: (waiting ? [waiting] : []).map(({ company, application: { sentAt } }) => ({
        ...toRow(state, company),
        createdTime: timeOf(company.createdAt),
        applyDate: timeOf(sentAt),
        overdueDate: timeOf(sentAt + JOIN_EXPIRES_MS),
      })),
    }
  })

  user.serve(groupApi.search, ({ state }, query) => {
    const rows = state.uac.companies.map(company => toRow(state, company))
    return pageOf(
      rows.filter(row => matches(query.keyword, row.groupName, row.creator)),
      query,
    )
  })

  user.serve(groupApi.save, (context, record) => {
    if (record.id) edit(withCompany(context), record)
    else found(context, record)
    return null
  })

  user.serve(groupApi.askToJoin, (context, { groupId }) => {
    demandFreedom(context)
    const company = findCompany(context.state, groupId)
    if (!company) throw new Refusal('组织不存在或已解散')
    apply(company, 'join', context.userId, context.now)
    return null
  })

  user.serve(groupApi.withdraw, ({ state, userId }, { groupId }) => {
    const company = findJoinRequest(state, userId)?.company
    if (!company || company !== findCompany(state, groupId)) throw new Refusal('申请不存在或已被处理')
    dropApplication(company, userId)
    return null
  })

  member.serve(groupApi.askToQuit, ({ company, userId, now }, { groupId }) => {
    if (!isSameId(groupId, company.groupId)) throw new Refusal('您不在该组织中')
    if (company.creatorId === userId) throw new Refusal('创建者不能退出组织，请先转移创建者')
    if (applicationsOf(company, 'quit', now).some(entry => entry.userId === userId))
      throw new Refusal('您已提交退出申请，请等待审核')
    apply(company, 'quit', userId, now)
    return null
  })

  // The two swap their roles.
  member.serve(groupApi.transfer, (context, { userId, version }) => {
    demandCreator(context)
    const company = claimEntry([context.company], { id: context.company.id, version })
    const heir = demandStaff(context, userId).userId
    giveRole(company, company.creatorId, roleOf(company, heir))
    giveRole(company, heir, roleWithCode(company, RoleCode.creator))
    dropApplication(company, heir)
    Object.assign(company, { creatorId: heir, lastOperatorId: heir })
    touch(company, context.now)
    return null
  })

  member.serve(groupApi.dissolve, context => {
    const { state, company } = context
    demandCreator(context)
    for (const person of membersOf(state, company)) dismiss(company, person)
    removeEntry(state.uac.companies, company)
    dissolveBooks(state, company.groupId, company.creatorId)
    return null
  })
}
