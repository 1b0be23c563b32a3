import { buildRoute } from '@/shell/routes'
import { useUserInfo } from '@/store/modules/userInfo'
import { jump } from '@/utils/navigate'
import { personToOpen } from './avatarRules'

export const SourceType = { offer: 1, buyRequest: 2, job: 3, tag: 4 } as const

/** What a person's card learns of the place where the user found the person. */
export interface AvatarSource {
  isShowAccessBtn?: boolean
  /** A `SourceType`. */
  sourceType?: string | number
  sourceId?: string | number
  sourceValue?: string
}

/** Accounts of the service have no card. */
export const findPerson = (handleType: string, record: object) =>
  personToOpen(handleType, record, useUserInfo().serviceUserId)

/** Opens the person's card, when there is one. */
export function openPerson(handleType: string, record: object, source?: AvatarSource) {
  const id = findPerson(handleType, record)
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
