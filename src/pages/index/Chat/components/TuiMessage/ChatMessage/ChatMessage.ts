import { h, type Component, type FunctionalComponent } from 'vue'
import { ElemType, MessageStatus, type TimMessage } from '@/plugins/im/types'
import RevokeText from './RevokeText.vue'
import TimAudio from './TimAudio.vue'
import TimCustom from './TimCustom.vue'
import TimGrouptip from './TimGrouptip.vue'
import TimImage from './TimImage.vue'
import TimRecord from './TimRecord.vue'
import TimText from './TimText.vue'
import TimVideo from './TimVideo.vue'

const elements: Record<number, Component> = {
  [ElemType.text]: TimText,
  [ElemType.custom]: TimCustom,
  [ElemType.image]: TimImage,
  [ElemType.sound]: TimAudio,
  [ElemType.video]: TimVideo,
  [ElemType.merger]: TimRecord,
}

interface Props {
  item: TimMessage
  /** Taps do nothing: quotes, and the messages of a merged record. */
  isStop?: boolean
}

/** What a message shows, by its kind; nothing for kinds that this version does not know. A function: every row has one. */
const ChatMessage: FunctionalComponent<Props> = ({ item, isStop }) => {
  if (item.status === MessageStatus.revoked) return h(RevokeText, { messageinfo: item, isClass: true })
  if (item.elemType === ElemType.groupTips) return h(TimGrouptip, { messageinfo: item })
  const element = elements[item.elemType]
  return element && h(element, { item, isStop })
}
ChatMessage.props = { item: Object, isStop: Boolean }

export default ChatMessage
