import { shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import * as roles from '@/api/uac/roles'
import { RoleScope } from '@/api/uac/roles'
import { onLoad } from '@/shell/page'

/** The roles that can be given to a member; none when they don't load. */
export function useRoles() {
  const list = shallowRef<roles.GroupRole[]>([])
  onLoad(async () => {
    const answer = await roles.list({ roleName: '', type: RoleScope.assignable })
    if (isAccepted(answer)) list.value = answer.result ?? []
  })
  return list
}
