import { canOpen } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import { useUserInfo } from '@/store/modules/userInfo'
import { jump } from '@/utils/navigate'

const route = '/pages/common/userDetail'

/** The popup about a person; the accounts of the system have none. */
export function openUser(id: string) {
  const isSystem = ['10002', '10003', String(useUserInfo().serviceUserId)].includes(String(id))
  if (!isSystem && canOpen(route))
    jump(buildRoute(route, { id, sourceType: '', sourceValue: '', sourceId: '', isShowAccessBtn: '0' }))
}
