/** The roles of an organisation, and the pages and operations that are bound to each. */
import { post, postRead } from '../endpoint'
import type { Id } from '../envelope'

/** The creator's role can't be changed; the default role can't be deleted. */
export const RoleCode = { creator: 'C00001', default: 'C00002' } as const

export interface GroupRole {
  id: Id
  roleName: string
  roleCode: string
  roleUserCount: number
}

export interface AuthTreeNode {
  id: Id
  pid: Id | null
  menuName: string
  /** In the tree of operations, "menu" marks what is no operation. */
  remark?: string | null
  subMenu?: AuthTreeNode[] | null
}

export interface AuthTree {
  /** Its first element is the root, which is neither shown nor sent. */
  authTree: AuthTreeNode[]
  checkedAuthList: Id[]
}

/** Those that can be given to a member are all but the creator's. */
export const RoleScope = { all: 1, assignable: 2 } as const
export type RoleScope = (typeof RoleScope)[keyof typeof RoleScope]

export const list = postRead<[{ roleName: string; type: RoleScope }], GroupRole[]>(
  '/uac/group/selectGroupRole',
)

export const add = post<[{ id: null; roleName: string }], null>('/uac/group/saveGroupRole')

export const remove = post<[{ id: Id; roleName: string }], null>('/uac/group/deleteGroupRole')

type TreeRequest = { applicationId: 1; roleId: Id }

export const loadMenus = postRead<[TreeRequest], AuthTree>('/uac/role/getMenuTreeByRoleId')

export const loadActions = postRead<[TreeRequest], AuthTree>(
  '/uac/role/getActionTreeByRoleIdFilterNullAction',
)

export const bindMenus = post<[{ menuIdList: Id[]; roleId: Id }], null>('/uac/role/bindMenu')

export const bindActions = post<[{ actionIdList: Id[]; roleId: Id }], null>('/uac/role/bindAction')
