import { toRef, watch } from 'vue'
import { timKit, type CreatedMessage, type TimMessage } from '@/plugins/im'
import { MessageStatus, TimCode } from '@/plugins/im/types'
import { showToast } from '@/shell/feedback'
import { keyOf } from '@/utils/messages/key'
import type { Draft } from '../components/ChatInput/useDraft'
import type { Conversation } from '../conversation'
import { toQuote } from './quotes'
import { removeRows } from './rows'
import type { Messages } from './useMessages'

/** Sends own messages. What becomes of each, the outbox tells the rows. */
export function useSending({ target }: Conversation, { rows }: Messages, draft: Draft) {
  /** The message that the next text quotes. */
  const quote = toRef(draft, 'quote')

  // What its sender has taken back doesn't return in a quote.
  watch(rows, all => {
    const quoted = quote.value && all.find(row => keyOf(row) === keyOf(quote.value!))
    if (quoted?.status === MessageStatus.revoked) quote.value = undefined
  })

  async function deliver(createMessageId: string) {
    const { code, errMsg } = await timKit.sendMessage({ createMessageId, ...target })
    if (code !== TimCode.ok && errMsg) showToast(errMsg, 1500, false)
  }

  function send({ createMessageId, textElem }: CreatedMessage) {
    // A video that was chosen earlier can go out while the answer is being written.
    if (textElem && quote.value) {
      timKit.appendElem({ createMessageId, data: { quote: toQuote(quote.value) } })
      quote.value = undefined
    }
    return deliver(createMessageId)
  }

  /** It moves to the newest end. */
  function resend(message: TimMessage) {
    rows.value = removeRows(rows.value, [message.msgId])
    return deliver(keyOf(message))
  }

  return { quote, send, resend }
}
