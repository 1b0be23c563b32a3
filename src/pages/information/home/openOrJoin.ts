import type { Route } from '@/pages'
import { showToast } from '@/shell/feedback'
import { canOpen } from '@/shell/navigation'
import { useUserInfo } from '@/store/modules/userInfo'
import { jump } from '@/utils/navigate'

const JOIN = '/pages/my/myOrg/joinOrganiz'

/** The books belong to an organisation: whoever has none joins one first. */
export function openOrJoin(route: Route) {
  if (useUserInfo().groupId) jump(route)
  else if (canOpen(JOIN)) jump(JOIN)
  else showToast('您还未加入组织')
}
