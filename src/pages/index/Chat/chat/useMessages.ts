import { onUnmounted, ref, shallowRef } from 'vue'
import { timKit, type TimMessage } from '@/plugins/im'
import { useUserInfo } from '@/store/modules/userInfo'
import { belongsTo, readHistory, type Conversation } from '../conversation'
import { addNewest, addOlder, joinNewest, placeSent, removeRows, revokeRow } from './rows'

const FIRST_PAGE = 30
const NEXT_PAGE = 60
const SEEK_PAGE = 200
const RETRY_MS = 3000

/** The rows of a chat: its history as far as it was read, and what happens meanwhile. */
export function useMessages(conversation: Conversation) {
  const rows = shallowRef<TimMessage[]>([])
  const isFullyLoaded = ref(false)
  /** The newest page did not come, which is not the same as an empty chat. */
  const hasFailed = ref(false)
  /** The oldest message read so far. */
  let cursor: string | undefined
  let reading: Promise<boolean> | undefined
  let refreshing = Promise.resolve()
  let retryAt = 0
  let isClosed = false

  async function readOlder(count: number) {
    hasFailed.value = false
    const msgs = await readHistory(conversation, count, cursor)
    hasFailed.value = !msgs && !cursor
    if (!msgs) {
      retryAt = performance.now() + RETRY_MS
      return false
    }
    isFullyLoaded.value = msgs.length < count
    cursor = msgs.at(-1)?.msgId ?? cursor
    rows.value = addOlder(rows.value, msgs)
    return true
  }

  /** Loads one page at a time, and answers whether it arrived. */
  function loadOlder(count = cursor ? NEXT_PAGE : FIRST_PAGE) {
    if (isFullyLoaded.value || performance.now() < retryAt) return Promise.resolve(false)
    return (reading ??= readOlder(count).finally(() => (reading = undefined)))
  }

  /** Reads back until the message is there, so that the rows have no gap from it to the newest. */
  async function seek(msgId: string) {
    const find = () => rows.value.find(row => row.msgId === msgId)
    await reading
    retryAt = 0
    while (!find()) if (isClosed || !(await loadOlder(SEEK_PAGE))) break
    return find()
  }

  /** Fetches what was missed while the connection was down. One after another: an older answer must not seem to be news. */
  const refresh = () => (refreshing = refreshing.then(readNewest))

  async function readNewest() {
    await reading
    retryAt = 0
    if (!cursor && !isFullyLoaded.value) return void loadOlder()
    const asked = rows.value
    const msgs = await readHistory(conversation, FIRST_PAGE)
    if (!msgs) return
    const joined = joinNewest(rows.value, msgs, asked, msgs.length < FIRST_PAGE)
    if (joined) return void (rows.value = joined)
    rows.value = addOlder([], msgs)
    cursor = msgs.at(-1)?.msgId
    isFullyLoaded.value = msgs.length < FIRST_PAGE
  }

  const unsubscribers = [
    timKit.onMessage(event => {
      if (event.type === 'onRecvMessageRevoked') rows.value = revokeRow(rows.value, event.msgId)
      else if (event.type === 'onMessageDeleted') rows.value = removeRows(rows.value, [event.msgId])
      else if (event.type === 'onMessageSent')
        rows.value = placeSent(rows.value, event.createMessageId, event.msg)
      else if (!belongsTo(conversation, event.msg)) return
      else {
        const userName = event.msg.userName || (event.msg.isSelf ? useUserInfo().nickName : '')
        rows.value = addNewest(rows.value, { ...event.msg, userName })
      }
    }),
    timKit.onConversation(event => {
      if (event.type === 'onSyncServerFinish') void refresh()
    }),
  ]
  onUnmounted(() => {
    isClosed = true
    for (const unsubscribe of unsubscribers) unsubscribe()
  })

  return { rows, isFullyLoaded, hasFailed, loadOlder, refresh, seek }
}

export type Messages = ReturnType<typeof useMessages>
