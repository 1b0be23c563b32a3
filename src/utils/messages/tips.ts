import { TipType, type TimMessage } from '@/plugins/im/types'
import { nameOf } from './names'

type GroupTips = NonNullable<TimMessage['groupTipsElem']>

/** A stretch of a group tip; a name with a `userId` opens that person. */
interface TipPiece {
  text: string
  userId?: string
}

/** By type. `members` stand apart by commas, `promoted` and `invited` run together, and `invited` can't be tapped. */
const lines: Record<number, string[]> = {
  [TipType.joined]: ['members', '加入了群聊'],
  [TipType.invited]: ['actor', '邀请', 'invited'],
  [TipType.quit]: ['actor', '退出了群聊'],
  [TipType.removed]: ['members', '被', 'actor', '移出群聊'],
  [TipType.madeAdmin]: ['actor', '将', 'promoted', '设为管理员'],
  [TipType.noAdmin]: ['members', '管理员被', 'actor', '撤销'],
  [TipType.changed]: ['actor', '修改群组资料'],
}

/** The line in the chat, where names can be tapped. */
export function tipPieces({ type, opMember, memberList }: GroupTips): TipPiece[] {
  const toPiece = (member: GroupTips['opMember']) => ({ text: nameOf(member), userId: member.userId })
  return (lines[type] ?? []).flatMap((part): TipPiece[] => {
    if (part === 'actor') return [toPiece(opMember)]
    if (part === 'promoted') return memberList.map(toPiece)
    if (part === 'invited') return memberList.map(member => ({ text: nameOf(member) }))
    if (part === 'members')
      return memberList.flatMap((member, index) => [...(index ? [{ text: ',' }] : []), toPiece(member)])
    return [{ text: part }]
  })
}

/** The same as one sentence, for the conversation list. */
export function tipSentence({ type, opMember, memberList }: GroupTips): string {
  const names: Record<string, string> = { actor: nameOf(opMember) }
  names.members = names.promoted = names.invited = memberList.map(nameOf).join(',')
  const sentence = (lines[type] ?? []).map(part => names[part] ?? part).join('')
  return type === TipType.invited ? `${sentence}加入了群聊` : sentence
}
