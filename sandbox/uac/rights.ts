/** What a person may open and do: whatever is bound to the role that the organisation has given. */
import type { MenuPath, Permission } from '../../src/api/uac/rights.ts'
import { RoleCode } from '../../src/api/uac/roles.ts'
import { Refusal, type UserContext } from '../router.ts'
import { ALL_CODES, ALL_URLS, toMenuList, type Grants } from './catalog.ts'
import { findCompany, roleOf, type Role } from './companies.ts'

type Holder = Pick<UserContext, 'state' | 'person'>

const EVERYTHING: Grants = { menuIds: ALL_URLS, actionIds: [...ALL_URLS, ...ALL_CODES] }
const NOTHING: Grants = { menuIds: [], actionIds: [] }

export const grantsOfRole = (role: Role): Grants => (role.roleCode === RoleCode.creator ? EVERYTHING : role)

function grantsOf({ state, person }: Holder) {
  const company = findCompany(state, person.groupId)
  const role = company && roleOf(company, person.userId)
  return role ? grantsOfRole(role) : NOTHING
}

/** The `menuList` of a login. */
export const menusOf = (holder: Holder) => toMenuList(grantsOf(holder).menuIds)

/** The `authCodeSet` of a login. */
export const codesOf = (holder: Holder) => ALL_CODES.filter(code => hasRight(holder, code))

export const hasRight = (holder: Holder, code: Permission) => grantsOf(holder).actionIds.includes(code)

const NO_RIGHT = '您没有此操作的权限'

export function demandRight(holder: Holder, code: Permission) {
  if (!hasRight(holder, code)) throw new Refusal(NO_RIGHT)
}

/** For what has no code of its own: the person must hold one of these pages. */
export function demandMenu(holder: Holder, ...urls: MenuPath[]) {
  if (!urls.some(url => grantsOf(holder).menuIds.includes(url))) throw new Refusal(NO_RIGHT)
}
