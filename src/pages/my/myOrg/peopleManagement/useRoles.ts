import * as roles from '@/api/uac/roles'
import { useOptions } from '@/hooks/useOptions'

/** The roles that can be given to a member. */
export const useRoles = () =>
  useOptions(() => ({ roleName: '', type: roles.RoleScope.assignable }), roles.list)
