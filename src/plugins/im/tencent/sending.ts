/** Makes the SDK's message from what the outbox has, and sends it. */
import type { Message } from '@tencentcloud/chat'
import type { Answer, Args, Outgoing } from '../protocol'
import type { CallOptions, Enclosure } from '../service'
import { ElemType, MessageStatus, TimCode, type TimTarget } from '../types'
import { writeOwnId, type SdkMessage } from './convert'
import type { History } from './history'
import type { Context } from './operations'
import { refused, refusedBy } from './refusals'
import { ConvType, word } from './sdk'

/** What somebody reads whose client knows no merged records. */
const RECORD_TEXT = '[聊天记录]'

/** The SDK tells the kind of a file from the end of its name, and some phones hand over photos without one. */
const withEnding = (file: File) =>
  /\.\w+$/.test(file.name)
    ? file
    : new File([file], `file.${file.type.replace(/^.*\/|[;+].*$/g, '')}`, { type: file.type })

/** It reads how long a recording is from its file. */
const withDuration = (file: File, duration: number) => Object.assign(withEnding(file), { duration })

export function createSender({ sdk }: Context, history: History) {
  /** Sent again as they are, so that the service can drop a duplicate. */
  const made = new Map<string, SdkMessage>()

  const findAll = async (ids: string[]) =>
    (await Promise.all([...new Set(ids)].map(history.find))).filter(message => message && !message.isRevoked)

  async function make(id: string, target: TimTarget, message: Outgoing, { files, onProgress }: Enclosure) {
    const [to, type] =
      'groupId' in target ? [target.groupId, ConvType.group] : [target.userId, ConvType.person]
    const base = { to, conversationType: word(type), cloudCustomData: writeOwnId(id) }
    const progress = onProgress && {
      onProgress: (share: number) => onProgress({ progress: Math.round(share * 100) }),
    }
    if (message.forwardOf) {
      const [original] = await findAll([message.forwardOf])
      return original && sdk.createForwardMessage({ ...base, payload: original })
    }
    if (message.mergeOf) {
      const messageList = (await findAll(message.mergeOf)) as Message[]
      messageList.sort((a, b) => a.time - b.time || a.sequence - b.sequence)
      const { title = '', abstractList = [] } = message.mergerElem ?? {}
      const payload = { messageList, title, abstractList, compatibleText: RECORD_TEXT }
      return messageList.length ? sdk.createMergerMessage({ ...base, payload }) : undefined
    }
    const { elemType, textElem, customElem, soundElem, videoElem, atUserList } = message
    if (elemType === ElemType.text && textElem) {
      const [{ msg: text }, quote] = Array.isArray(textElem) ? textElem : [textElem]
      const created = (
        atUserList?.length
          ? sdk.createTextAtMessage({ ...base, payload: { text, atUserList } })
          : sdk.createTextMessage({ ...base, payload: { text } })
      ) as Message & { setCustomElement: (element: object) => void }
      // Native phones write and read a quote in this form, too.
      if (quote) created.setCustomElement({ data: quote.data, description: '', extension: '' })
      return created
    }
    if (elemType === ElemType.custom && customElem) {
      const { customMsg: data, extension } = customElem
      return sdk.createCustomMessage({ ...base, payload: { data, description: '', extension } })
    }
    if (!files) return undefined
    if (elemType === ElemType.image)
      return sdk.createImageMessage({ ...base, ...progress, payload: { file: withEnding(files.file) } })
    if (soundElem) {
      const file = withDuration(files.file, soundElem.duration)
      return sdk.createAudioMessage({ ...base, ...progress, payload: { file } })
    }
    const file = withDuration(files.file, videoElem?.duration ?? 0)
    return sdk.createVideoMessage({ ...base, ...progress, payload: { file } })
  }

  return {
    async sendMessage(
      { createMessageId, target, message }: Args<'sendMessage'>,
      { isWanted, isRepeated, ...enclosure }: CallOptions<'sendMessage'> = {},
    ): Promise<Answer<'sendMessage'>> {
      const sent = isRepeated && (await history.findOwn(createMessageId, target))
      if (sent) return { code: TimCode.ok, msg: sent }
      const failed = made.get(createMessageId)
      const ready = failed ?? (await make(createMessageId, target, message, enclosure))
      if (!ready) return refused(TimCode.badMessage)
      // The user may have deleted it while it was made.
      if (isWanted?.() === false) return refused(TimCode.noConnection)
      made.set(createMessageId, ready)
      const { data } = (await (failed ? sdk.resendMessage(ready) : sdk.sendMessage(ready))) as {
        data: { message: SdkMessage }
      }
      made.delete(createMessageId)
      return { code: TimCode.ok, msg: history.take(data.message) }
    },

    async withdraw({ createMessageId, target }: Args<'withdraw'>): Promise<Answer<'withdraw'>> {
      const sent = await history.findOwn(createMessageId, target)
      if (!sent) return refused(TimCode.badMessage)
      const place = history.placeOf(sent.msgId) as unknown as Message
      try {
        if (sent.status !== MessageStatus.revoked) await sdk.revokeMessage(place)
      } catch (error) {
        const refusal = refusedBy(error as { code?: number })
        if (refusal.code === TimCode.revokeTooLate) return { ...refusal, msg: sent }
        throw error
      }
      await sdk.deleteMessage([place])
      return { code: TimCode.ok, msgId: sent.msgId }
    },
  }
}
