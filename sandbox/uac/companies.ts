/** An organisation as the sandbox keeps it, and the changes of its membership. */
import type { GroupAttachment, IdentifyType, LegalData } from '../../src/api/uac/certification.ts'
import { RoleCode } from '../../src/api/uac/roles.ts'
import { isSameId, type Id } from '../../src/api/envelope.ts'
import { DAY_MS } from '../durations.ts'
import type { Company, Person } from '../people.ts'
import type { Stored } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import type { State } from '../state.ts'
import { grant, urlOf, type Grants } from './catalog.ts'

export interface Role extends Grants {
  id: string
  roleName: string
  roleCode: string
  memberIds: string[]
}

/** Somebody's wish to come or to go, until it is reviewed. */
export interface Application {
  id: string
  kind: 'join' | 'quit'
  userId: string
  sentAt: number
}

export interface Certification extends LegalData {
  status: 'reviewing' | 'approved' | 'cancelled'
  identifyType: IdentifyType
  attachments: GroupAttachment[]
  submittedAt: number
  /** When the review ends, or has ended. */
  reviewedAt: number
  version: number
}

export interface Organisation extends Company, Stored {
  groupFaceUrl: string
  memo: string | null
  creatorId: string
  lastOperatorId: string
  isShowFounder: boolean
  isShowHiring: boolean
  isOpenData: boolean
  roles: Role[]
  applications: Application[]
  certification: Certification | null
  /** How many roles and applications there have ever been: no id or code comes twice. */
  roleCount: number
  applicationCount: number
}

export const JOIN_EXPIRES_MS = 7 * DAY_MS

export function addRole(company: Organisation, roleName: string, grants = grant([])) {
  const roleCode = `C${String(++company.roleCount).padStart(5, '0')}`
  company.roles.push({ id: `${company.groupId}-${roleCode}`, roleName, roleCode, memberIds: [], ...grants })
}

/** An organisation on its first day, with the roles that most traders need. */
export function createCompany(company: Company, creatorId: string, now: number): Organisation {
  const created: Organisation = {
    ...company,
    id: company.groupId,
    version: 1,
    createdAt: now,
    updatedAt: now,
    groupFaceUrl: '',
    memo: null,
    creatorId,
    lastOperatorId: creatorId,
    isShowFounder: true,
    isShowHiring: true,
    isOpenData: true,
    roles: [],
    applications: [],
    certification: null,
    roleCount: 0,
    applicationCount: 0,
  }
  // The first two get the codes of the creator and of the default role.
  addRole(created, '创建者')
  addRole(created, '普通成员')
  addRole(created, '销售员', grant(['sales'], ['erp:offer:saveReportList']))
  addRole(created, '采购员', grant(['purchase', 'stock']))
  const finance = grant(['finance'])
  finance.menuIds.push(urlOf('report/clientReconciliation'), urlOf('report/components/supplierAccount'))
  addRole(created, '财务', finance)
  giveRole(created, creatorId, roleWithCode(created, RoleCode.creator))
  return created
}

export const findCompany = ({ uac }: State, groupId: Id | undefined) =>
  uac.companies.find(company => isSameId(company.groupId, groupId))

export const findPerson = ({ uac }: State, userId: Id | undefined) =>
  uac.people.find(person => isSameId(person.userId, userId))

export const membersOf = ({ uac }: State, { groupId }: Company) =>
  uac.people.filter(person => person.groupId === groupId)

export const faceOf = ({ im }: State, userId: string) => im.accounts.get(userId)?.profile.userAvatar ?? ''

export const roleOf = ({ roles }: Organisation, userId: string) =>
  roles.find(({ memberIds }) => memberIds.includes(userId))

export const roleWithCode = ({ roles }: Organisation, code: string) =>
  roles.find(({ roleCode }) => roleCode === code)!

/** Without a role, it takes the present one away. */
export function giveRole({ roles }: Organisation, userId: string, role?: Role) {
  for (const other of roles) other.memberIds = other.memberIds.filter(id => id !== userId)
  role?.memberIds.push(userId)
}

export function apply(company: Organisation, kind: Application['kind'], userId: string, now: number) {
  dropApplication(company, userId)
  company.applications.push({
    id: `${company.groupId}-${++company.applicationCount}`,
    kind,
    userId,
    sentAt: now,
  })
}

export function dropApplication(company: Organisation, userId: string) {
  company.applications = company.applications.filter(application => application.userId !== userId)
}

/** Those that still wait: a request to join expires. */
export const applicationsOf = ({ applications }: Organisation, kind: Application['kind'], now: number) =>
  applications.filter(
    entry => entry.kind === kind && (kind === 'quit' || now < entry.sentAt + JOIN_EXPIRES_MS),
  )

/** The one request to join that the user waits on. */
export function findJoinRequest(state: State, userId: string) {
  for (const company of state.uac.companies) {
    const application = applicationsOf(company, 'join', state.now()).find(entry => entry.userId === userId)
    if (application) return { company, application }
  }
}

export function dismiss(company: Organisation, person: Person) {
  giveRole(company, person.userId)
  dropApplication(company, person.userId)
  person.groupId = ''
}

/** A request of somebody who belongs to an organisation. */
export interface MemberContext extends UserContext {
  company: Organisation
}

export type MemberRouter = Router<MemberContext>

export function withCompany(context: UserContext): MemberContext {
  const company = findCompany(context.state, context.person.groupId)
  if (!company) throw new Refusal('您还未加入组织')
  return { ...context, company }
}

/** The member with this id, who must not be the creator. */
export function demandStaff({ state, company }: MemberContext, userId: Id | undefined) {
  const person = findPerson(state, userId)
  if (person?.groupId !== company.groupId) throw new Refusal('该成员不在组织中')
  if (person.userId === company.creatorId) throw new Refusal('不能对组织创建者进行此操作')
  return person
}
