import { CallDirection, CallType } from '@/plugins/calling/types'
import type { ReadQuery } from '@/queries'

/** Invited: not answered by the user yet. Calling: not answered by anybody yet. */
export type Stage = 'invited' | 'calling' | 'connected'

export interface CallRecord {
  calltype: CallType
  /** The group that is called; empty for a call of two, and as soon as somebody is there. */
  group: string
  /** The other participants; an invitation names the inviter last. */
  others: string[]
  stage: Stage
}

export function readCall({
  type,
  user,
  calltype,
  group = '',
}: ReadQuery<'/pages/common/conversation/conversation'>): CallRecord {
  let others: unknown
  try {
    others = JSON.parse(user ?? '')
  } catch {
    others = []
  }
  return {
    calltype: Number(calltype) === CallType.video ? CallType.video : CallType.audio,
    group,
    others: Array.isArray(others) ? others.map(String) : [],
    stage: Number(type) === CallDirection.outgoing ? 'calling' : 'invited',
  }
}

/** Whether the call is over for the user once somebody has left it. `others`: who remains. */
export const isOverWithout = (
  userId: string,
  { stage, others }: Pick<CallRecord, 'stage' | 'others'>,
  inviter = '',
) => others.length === 0 || (stage === 'invited' && userId === inviter)

/** The line under the name. */
export function describeStage({ stage, calltype, group }: Omit<CallRecord, 'others'>) {
  if (stage === 'connected') return ''
  if (group) return stage === 'calling' ? '等待其他人加入通话' : '邀请你加入多人通话...'
  if (stage === 'calling') return '等待对方接受邀请...'
  return calltype === CallType.video ? '邀请你视频通话...' : '邀请你语音通话...'
}

/** Whose portraits stand at the top, and whose smaller ones below, while a group gathers. `people`: the user last. */
export function arrangePeople<Person>(
  { stage, calltype, group }: Pick<CallRecord, 'stage' | 'calltype' | 'group'>,
  people: Person[],
): [large: Person[], small: Person[]] {
  const [first, last] = [people.slice(0, 1), people.slice(-1)]
  if (!group && calltype === CallType.audio) return [people, []]
  // The video fills the screen: no portraits.
  if (stage === 'connected') return [[], []]
  if (!group) return [first, []]
  return stage === 'calling' ? [last, people.slice(0, -1)] : [first, people.slice(1)]
}

/** The others' pictures, four to a page; the own one takes a place on the first. */
export function cutPages(others: string[]) {
  const pages = [others.slice(0, 3)]
  for (let start = 3; start < others.length; start += 4) pages.push(others.slice(start, start + 4))
  return pages
}
