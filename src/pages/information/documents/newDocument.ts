import { formatTime } from '@/mixins/commonMixins'
import { getItem } from '@/shell/storage'

/** A new document is today's, and the user's own. */
export const createDocumentInfo = () => ({
  orderDate: formatTime(new Date()),
  orderBusinessUserId: getItem<string>('userId') || null,
  orderBusinessUserName: getItem<string>('nickName') || null,
  attachmentInfo: [],
  memo: '',
})
