import type { UserProfile } from '@/api/uac/user'
import { buildRoute } from '@/shell/routes'

/** The page of the first certification step that the user lacks. */
export function findNextStep({ isIdentification, groupId, hasApplyJoinGroup }: Partial<UserProfile>) {
  if (!isIdentification) return '/pages/my/userData/approve/onApprove'
  if (groupId) return buildRoute('/pages/my/myOrg/myOrganiz', { id: groupId })
  return hasApplyJoinGroup ? '/pages/my/myOrg/checkOrganiz' : '/pages/my/myOrg/joinOrganiz'
}
