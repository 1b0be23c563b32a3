import { NoticeAccount } from '@/plugins/im/types'
import { useUserInfo } from '@/store/modules/userInfo'

/** Whether the account is the customer service or one of the system. Names and portraits can be copied: only the id tells. */
export const isOfficial = (userId: string | number | undefined) =>
  !!userId && [...Object.values<string>(NoticeAccount), useUserInfo().serviceUserId].includes(String(userId))
