/** What this user has deleted for himself, on this phone or on another: the service then knows of no such message. */
import { timKit } from '@/plugins/im'
import { getItem, setItem } from '@/shell/storage'

/** Of the answers to older messages few are still read. */
const MOST_KEPT = 300
const KEY = 'deletedMessages'

const read = () => getItem<string[]>(KEY) || []

timKit.onMessage(
  event => event.type === 'onMessageDeleted' && setItem(KEY, [...read(), event.msgId].slice(-MOST_KEPT)),
)

export const isDeletedHere = (msgId: string) => read().includes(msgId)
