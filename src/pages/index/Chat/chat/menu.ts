import { ElemType, MessageStatus, type TimMessage } from '@/plugins/im/types'
import { parseCustom, type CardType } from '@/utils/messages/decode'

export const menuTexts = {
  copy: '复制',
  forward: '转发',
  delete: '删除',
  quote: '引用',
  check: '多选',
  revoke: '撤回',
} as const

export type MenuAction = keyof typeof menuTexts

const elements: Record<number, MenuAction[]> = {
  [ElemType.text]: ['copy', 'forward', 'delete', 'quote', 'check'],
  [ElemType.image]: ['forward', 'delete', 'quote', 'check'],
  [ElemType.sound]: ['delete', 'quote', 'check'],
}

const cards: Partial<Record<CardType, MenuAction[]>> = {
  usercard: ['forward', 'delete', 'check'],
  c2cCalling: ['delete'],
  groupCalling: ['delete'],
}

const revocable: number[] = [
  ElemType.text,
  ElemType.custom,
  ElemType.image,
  ElemType.sound,
  ElemType.video,
  ElemType.merger,
]

/** What a long press offers, in this order; nothing for tips, and for others' records and most of their cards. */
export function menuOf(message: TimMessage): MenuAction[] {
  const { elemType, status, isSelf } = message
  const type = elemType === ElemType.custom ? parseCustom(message)[0].type : undefined
  const actions = (type ? cards[type] : elements[elemType]) ?? []
  if (status === MessageStatus.revoked) return actions.filter(action => action === 'delete')
  if (status !== MessageStatus.sent) return elemType === ElemType.text ? ['copy', 'delete'] : ['delete']
  const isCall = type === 'c2cCalling' || type === 'groupCalling'
  return isSelf && !isCall && revocable.includes(elemType) ? [...actions, 'revoke'] : actions
}
