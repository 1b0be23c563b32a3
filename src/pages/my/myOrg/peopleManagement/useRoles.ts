import { reactive, shallowRef } from 'vue'
import * as roles from '@/api/uac/roles'
import { useRecord } from '@/hooks/useRecord'
import { onLoad } from '@/shell/page'

/** The roles that can be given to a member. */
export function useRoles() {
  const list = shallowRef<roles.GroupRole[]>([])
  const { state, load } = useRecord(
    () => roles.list({ roleName: '', type: roles.RoleScope.assignable }),
    loaded => (list.value = loaded),
    { isSilent: true },
  )
  onLoad(load)
  return reactive({ list, state, load })
}
