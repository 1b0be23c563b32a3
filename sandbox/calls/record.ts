import type { TrtCallEvent } from '../../src/plugins/calling/types.ts'
import { ElemType } from '../../src/plugins/im/types.ts'
import type { CallSignalRecord } from '../../src/utils/messages/callRecord.ts'
import { postMessage } from '../im/chats.ts'
import type { State } from '../state.ts'
import { RING_MS, type Call } from './state.ts'

const ACTION = { ended: 1, withdrawn: 2, refused: 4, unanswered: 5 }

/** How a call ended, as a code for the conversation. `last`: how the last person to leave it left. */
function actionOf({ answeredAt, invitedAt }: Call, last: TrtCallEvent['type'], now: number) {
  if (answeredAt !== undefined) return ACTION.ended
  if (last === 'onReject') return ACTION.refused
  // A phone that nobody answers hangs up by itself, a moment before the service would.
  const hasRungOut = now - invitedAt > RING_MS - 3000
  return last === 'onTimeOut' || hasRungOut ? ACTION.unanswered : ACTION.withdrawn
}

/** One message for each call, from the person who called. */
export function postCallRecord({ im, now }: State, call: Call, last: TrtCallEvent['type']) {
  const { type, groupId, inviter, invitees, answeredAt, reached } = call
  const record: CallSignalRecord & { inviter: string; inviteeList: string[] } = {
    businessID: 1,
    actionType: actionOf(call, last, now()),
    inviter,
    inviteeList: invitees,
    ...(groupId && { groupID: groupId }),
    data: JSON.stringify({
      businessID: 'av_call',
      call_type: type,
      ...(answeredAt !== undefined && !groupId && { call_end: Math.floor((now() - answeredAt) / 1000) }),
    }),
  }
  const target = groupId ? { groupId } : { userId: invitees[0]! }
  const customElem = { customMsg: JSON.stringify(record), extension: '' }
  // Only a missed call counts as unread.
  postMessage(im, inviter, target, { elemType: ElemType.custom, customElem }, { knownTo: reached })
}
