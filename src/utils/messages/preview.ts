import {
  ConversationType,
  ElemType,
  MessageStatus,
  type TimConversation,
  type TimMessage,
} from '@/plugins/im/types'
import { parseCustom } from './decode'
import { nameOf } from './names'
import { textOf } from './text'
import { tipSentence } from './tips'

/** Stands in place of a message that its sender took back. Takes the message, or its conversation. */
export const revokedLine = (record: Parameters<typeof nameOf>[0] & { showName?: string }) =>
  `${record.showName || nameOf(record)}撤回了一条消息`

const placeholders: Record<number, string> = {
  [ElemType.image]: '[图片]',
  [ElemType.sound]: '[语音]',
  [ElemType.video]: '[视频]',
  [ElemType.merger]: '[聊天记录]',
}

/** A message in one line, without its sender. */
export function summaryOf(message: TimMessage): string {
  if (message.elemType === ElemType.text) return textOf(message)
  if (message.elemType === ElemType.custom) return parseCustom(message)[0].text ?? ''
  if (message.elemType === ElemType.groupTips)
    return message.groupTipsElem ? tipSentence(message.groupTipsElem) : ''
  return placeholders[message.elemType] ?? ''
}

/** The second line of a row in the conversation list. */
export function previewOf(conversation: TimConversation): string {
  const { lastMessage } = conversation
  if (!lastMessage) return ''
  const isGroup = conversation.type === ConversationType.group
  if (lastMessage.status === MessageStatus.revoked)
    return revokedLine(isGroup || lastMessage.isSelf ? lastMessage : conversation)
  const isFromSomebody = isGroup && lastMessage.elemType !== ElemType.groupTips
  return (isFromSomebody ? `${lastMessage.userName}:` : '') + summaryOf(lastMessage)
}
