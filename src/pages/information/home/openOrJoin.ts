import type { Route } from '@/pages'
import { useUserInfo } from '@/store/modules/userInfo'
import { jump } from '@/utils/navigate'

const JOIN = '/pages/my/myOrg/joinOrganiz'

/** The books belong to an organisation: whoever has none joins one first. */
export function openOrJoin(route: Route) {
  jump(useUserInfo().groupId ? route : JOIN)
}
