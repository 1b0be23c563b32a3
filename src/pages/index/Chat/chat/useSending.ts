import { shallowRef } from 'vue'
import { timKit, type CreatedMessage, type TimMessage } from '@/plugins/im'
import { TimCode } from '@/plugins/im/types'
import { showToast } from '@/shell/feedback'
import { useUserInfo } from '@/store/modules/userInfo'
import { keyOf } from '@/utils/messages/key'
import type { Conversation } from '../conversation'
import { reportUpload } from '../components/TuiMessage/ChatMessage/uploads'
import { createEcho, sendTimeoutMs, renewEcho } from './echo'
import { addNewest, removeRows } from './rows'
import type { Messages } from './useMessages'

/** Sends own messages: each is shown at once, and marked when it fails. */
export function useSending({ target }: Conversation, { rows, settle }: Messages) {
  /** The message that the next text quotes. */
  const quote = shallowRef<TimMessage>()

  async function deliver(createMessageId: string) {
    const end = (record?: TimMessage) => {
      reportUpload(createMessageId, 100)
      settle(createMessageId, record)
    }
    let timer = setTimeout(end, sendTimeoutMs())
    const { code, msg, errMsg } = await timKit.sendMessage({ createMessageId, ...target }, ({ progress }) => {
      clearTimeout(timer)
      timer = setTimeout(end, sendTimeoutMs())
      reportUpload(createMessageId, progress)
    })
    clearTimeout(timer)
    end(code === TimCode.ok ? msg : undefined)
    if (code !== TimCode.ok && errMsg) showToast(errMsg, 1500, false)
  }

  function send(created: CreatedMessage) {
    const quoted = created.textElem ? quote.value : undefined
    quote.value = undefined
    const echo = createEcho(created, target, useUserInfo().nickName, quoted)
    if (Array.isArray(echo.textElem))
      timKit.appendElem({
        createMessageId: created.createMessageId,
        data: JSON.parse(echo.textElem[1].data) as object,
      })
    rows.value = addNewest(rows.value, echo)
    return deliver(created.createMessageId)
  }

  /** Sends it under the same id, so that the service can drop a duplicate. */
  function resend(message: TimMessage) {
    rows.value = addNewest(removeRows(rows.value, [message.msgId]), renewEcho(message))
    return deliver(keyOf(message))
  }

  return { quote, send, resend }
}
