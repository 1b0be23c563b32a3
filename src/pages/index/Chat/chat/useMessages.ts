import { onUnmounted, ref, shallowRef } from 'vue'
import { MessageStatus, timKit, type TimMessage } from '@/plugins/im'
import { keyOf } from '@/utils/messages/key'
import { belongsTo, readHistory, type Conversation } from '../conversation'
import { markOverdue, settleEcho } from './echo'
import { addNewest, addOlder, joinNewest, replaceRow, revokeRow } from './rows'

const FIRST_PAGE = 30
const NEXT_PAGE = 60
const SEEK_PAGE = 200
const RETRY_MS = 3000

/** The rows of a chat: its history as far as it was read, and what happens meanwhile. */
export function useMessages(conversation: Conversation, onReceived: () => void) {
  const rows = shallowRef<TimMessage[]>([])
  const isFullyLoaded = ref(false)
  /** The newest page did not come, which is not the same as an empty chat. */
  const hasFailed = ref(false)
  /** The oldest message read so far. */
  let cursor: string | undefined
  let reading: Promise<boolean> | undefined
  let retryAt = 0
  let isClosed = false

  const readPage = async (count: number, before?: string) =>
    (await readHistory(conversation, count, before))?.map(message => markOverdue(message))

  async function readOlder(count: number) {
    hasFailed.value = false
    const msgs = await readPage(count, cursor)
    hasFailed.value = !msgs && !cursor
    if (!msgs) {
      retryAt = Date.now() + RETRY_MS
      return false
    }
    isFullyLoaded.value = msgs.length < count
    cursor = msgs.at(-1)?.msgId ?? cursor
    rows.value = addOlder(rows.value, msgs)
    return true
  }

  /** Loads one page at a time, and answers whether it arrived. */
  function loadOlder(count = cursor ? NEXT_PAGE : FIRST_PAGE) {
    if (isFullyLoaded.value || Date.now() < retryAt) return Promise.resolve(false)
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

  /** Fetches what was missed while the connection was down. */
  async function refresh() {
    await reading
    retryAt = 0
    if (!cursor && !isFullyLoaded.value) return void loadOlder()
    const msgs = await readPage(FIRST_PAGE)
    if (!msgs) return
    const joined = joinNewest(rows.value, msgs)
    if (joined) return void (rows.value = joined)
    rows.value = addOlder([], msgs)
    cursor = msgs.at(-1)?.msgId
    isFullyLoaded.value = msgs.length < FIRST_PAGE
  }

  /** An own message went out, or was refused. */
  function settle(key: string, record: TimMessage | undefined) {
    const echo = rows.value.find(row => keyOf(row) === key)
    if (!echo || echo.status === MessageStatus.sent) return
    const settled = record ? settleEcho(echo, record) : { ...echo, status: MessageStatus.failed }
    rows.value = replaceRow(rows.value, key, settled)
  }

  /** What was written here has its echo already; a card that another page shares has none. */
  function showQueued(message: TimMessage) {
    if (!rows.value.some(row => keyOf(row) === keyOf(message)))
      rows.value = addNewest(rows.value, markOverdue(message))
  }

  const unsubscribers = [
    timKit.onMessage(event => {
      if (event.type === 'onRecvMessageRevoked') rows.value = revokeRow(rows.value, event.msgId)
      else if (event.type === 'onMessageSent') settle(event.createMessageId, event.msg)
      else if (!belongsTo(conversation, event.msg)) return
      else if (event.type === 'onMessageQueued') showQueued(event.msg)
      else {
        rows.value = addNewest(rows.value, event.msg)
        onReceived()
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

  return { rows, isFullyLoaded, hasFailed, loadOlder, refresh, seek, settle }
}

export type Messages = ReturnType<typeof useMessages>
