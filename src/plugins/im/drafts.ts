/** Messages that were made and not sent yet. */
import { ElemType, MessageStatus, type TimKit, type TimMessage, type TimUserProfile } from './types'
import type { Outgoing } from './protocol'
import type { Draft } from './errands'

/**
 * Keeps ids of the same millisecond apart and in order. The padding matters because ids are
 * compared as text: '000002' sorts before '000010', but '2' would sort after '10'.
 */
let count = 0

/** Unique everywhere, and later ones sort after earlier ones. */
const createId = () =>
  [Date.now(), String(++count).padStart(6, '0'), Math.random().toString(36).slice(2, 12)].join('-')

/**
 * Takes in the `create…Message` methods by the pattern of their names, so one that is added to
 * `TimKit` has to be added below before this compiles.
 */
type Creation = Pick<TimKit, Extract<keyof TimKit, `create${string}Message`> | 'appendElem'>

/**
 * `author` is asked anew for each draft, so a changed profile shows in the next message.
 */
export function createDrafts(author: () => TimUserProfile) {
  const drafts = new Map<string, Draft>()

  function draft(content: Outgoing): Draft {
    const createMessageId = createId()
    const { userId, userName, userAvatar } = author()
    const message: TimMessage & Outgoing = {
      ...content,
      msgId: createMessageId,
      status: MessageStatus.sending,
      time: Math.floor(Date.now() / 1000),
      sender: userId,
      userName,
      userAvatar,
      friendRemark: '',
      isSelf: true,
    }
    // The map and the caller get separate objects. What `appendElem` adds later is therefore found
    // only in the draft that `take` returns, not in the message the caller holds.
    drafts.set(createMessageId, { ...message, createMessageId })
    return { ...message, createMessageId }
  }

  const creation: Creation = {
    createTextMessage: ({ textMsg }) => draft({ elemType: ElemType.text, textElem: { msg: textMsg } }),
    // Copied, so that the caller can go on changing its list without changing the draft.
    createTextAtMessage: ({ textMsg, userIdList }) =>
      draft({ elemType: ElemType.text, textElem: { msg: textMsg }, atUserList: [...userIdList] }),
    createImageMessage: ({ path }) => draft({ elemType: ElemType.image, imageElem: { path, imageList: [] } }),
    createVideoMessage: ({ path, snapshotPath, duration }) =>
      draft({ elemType: ElemType.video, videoElem: { path, snapshotPath, duration } }),
    createSoundMessage: ({ path, duration }) =>
      draft({ elemType: ElemType.sound, soundElem: { path, duration } }),
    createCustomMessage: ({ customMsg, extension = '' }) =>
      draft({ elemType: ElemType.custom, customElem: { customMsg, extension } }),
    // Forwarded and merged messages carry ids only: the service copies the originals.
    createForwardMessage: ({ msgId }) => draft({ elemType: 0, forwardOf: msgId }),
    createMergerMessage: ({ msgIdList, title, abstractList }) =>
      draft({
        elemType: ElemType.merger,
        mergeOf: [...msgIdList],
        mergerElem: { title, abstractList: [...abstractList] },
      }),
    appendElem({ createMessageId, data }) {
      const message = drafts.get(createMessageId)
      // Does nothing for an unknown id, a draft already taken, or a message without text.
      if (!message?.textElem) return
      // The text stays first and there is at most one data element: a second call turns [text,
      // first data] into [text, second data].
      const [text] = Array.isArray(message.textElem) ? message.textElem : [message.textElem]
      message.textElem = [text, { data: JSON.stringify(data) }]
    },
  }

  return {
    ...creation,
    // Hands a draft over once; a second call with the same id gets undefined.
    take(createMessageId: string) {
      const message = drafts.get(createMessageId)
      drafts.delete(createMessageId)
      return message
    },
    clear: () => drafts.clear(),
  }
}
