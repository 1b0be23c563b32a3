import { buildRoute } from '@/shell/routes'
import { useUserInfo } from '@/store/modules/userInfo'
import { jump } from '@/utils/navigate'
import { personToOpen } from './avatarRules'

/** What a person's card learns of the place where the user found the person. */
export interface AvatarSource {
  isShowAccessBtn?: boolean
  /** 1 an offer, 2 a buy request, 3 a job, 4 a tag. */
  sourceType?: string | number
  sourceId?: string | number
  sourceValue?: string
}

/** Opens the person's card, when there is one. */
export function openPerson(handleType: string, record: object, source?: AvatarSource) {
  const id = personToOpen(handleType, record, useUserInfo().serviceUserId)
  if (!id) return false
  const { sourceType = '', sourceValue = '', sourceId = '', isShowAccessBtn = false } = source ?? {}
  const hasAccess = isShowAccessBtn && handleType !== 'chat'
  jump(
    buildRoute('/pages/common/userDetail', {
      id,
      ...(source && { sourceType, sourceValue, sourceId }),
      isShowAccessBtn: hasAccess ? 1 : 0,
    }),
  )
  return true
}
