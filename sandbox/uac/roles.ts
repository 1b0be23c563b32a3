/** The roles of an organisation, and what is bound to them. */
import * as rolesApi from '../../src/api/uac/roles.ts'
import type { Id } from '../../src/api/envelope.ts'
import { RoleCode, RoleScope } from '../../src/api/uac/roles.ts'
import { matches } from '../lists.ts'
import { demandText, findEntry, removeEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import { actionTree, ALL_CODES, ALL_URLS, menuTree, PEOPLE_PAGE, ROLES_PAGE } from './catalog.ts'
import { addRole, type MemberRouter, type Organisation } from './companies.ts'
import { demandMenu, demandRight, grantsOfRole } from './rights.ts'

/** Any role but the creator's, which is neither given, changed nor deleted. */
export function demandOpenRole({ roles }: Organisation, id?: Id) {
  const role = findEntry(roles, id)
  if (role.roleCode === RoleCode.creator) throw new Refusal('不能对创建者角色进行此操作')
  return role
}

function demandKnown(ids: Id[] | undefined, known: string[]) {
  if (!ids?.every(id => known.includes(String(id)))) throw new Refusal('权限不存在，请刷新后重试')
  return ids.map(String)
}

export function serveRoles(member: MemberRouter) {
  member.serve(rolesApi.list, (context, { roleName: keyword, type }) => {
    demandMenu(context, ROLES_PAGE, PEOPLE_PAGE)
    return context.company.roles
      .filter(
        role =>
          matches(keyword, role.roleName) && (type === RoleScope.all || role.roleCode !== RoleCode.creator),
      )
      .map(({ id, roleName, roleCode, memberIds }) => ({
        id,
        roleName,
        roleCode,
        roleUserCount: memberIds.length,
      }))
  })

  member.serve(rolesApi.add, (context, { roleName }) => {
    demandRight(context, 'uac:group:saveGroupRole')
    const name = demandText(roleName, '请输入角色名称')
    if (context.company.roles.some(role => role.roleName === name)) throw new Refusal('角色名称已存在')
    addRole(context.company, name)
    return null
  })

  member.serve(rolesApi.remove, (context, { id }) => {
    demandRight(context, 'uac:group:deleteGroupRole')
    const role = demandOpenRole(context.company, id)
    if (role.roleCode === RoleCode.default) throw new Refusal('默认角色不能删除')
    if (role.memberIds.length) throw new Refusal('该角色下还有成员，不能删除')
    removeEntry(context.company.roles, role)
    return null
  })

  const { serve } = member.within(context => {
    demandRight(context, 'uac:action:save')
    return context.company
  })

  serve(rolesApi.loadMenus, ({ roles }, { roleId }) => ({
    authTree: menuTree,
    checkedAuthList: grantsOfRole(findEntry(roles, roleId)).menuIds,
  }))

  serve(rolesApi.loadActions, ({ roles }, { roleId }) => ({
    authTree: actionTree,
    checkedAuthList: grantsOfRole(findEntry(roles, roleId)).actionIds,
  }))

  serve(rolesApi.bindMenus, (company, { roleId, menuIdList }) => {
    demandOpenRole(company, roleId).menuIds = demandKnown(menuIdList, ALL_URLS)
    return null
  })

  serve(rolesApi.bindActions, (company, { roleId, actionIdList }) => {
    demandOpenRole(company, roleId).actionIds = demandKnown(actionIdList, [...ALL_URLS, ...ALL_CODES])
    return null
  })
}
