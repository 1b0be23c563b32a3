import { number, recordOf, text } from '@/plugins/im/shapes'
import { formateTime } from '@/utils/numbers'
import type { CallRecord, DecodedOf } from './cards'

const CallAction = { invited: 1, cancelled: 2, accepted: 3, rejected: 4, unanswered: 5 } as const

/** The calling service leaves one in the conversation for each event of a call. */
export interface CallSignalRecord {
  businessID: number
  /** A `CallAction`. */
  actionType: number
  /** Of group calls only. */
  groupID?: string
  /** JSON text of `CallSignalData`. */
  data: string
}

interface CallSignalData {
  call_type: number
  /** In seconds, on the record that closes a one-to-one call. */
  call_end?: number
  data?: { cmd?: string }
}

const switches = new Map([
  ['switchToAudio', '切换语音通话'],
  ['switchToVideo', '切换视频通话'],
])

const readRecord = recordOf<CallSignalRecord>({
  businessID: number,
  actionType: number,
  groupID: text,
  data: text,
})

function describe(
  record: CallSignalRecord,
  { call_end, data }: CallSignalData,
): [CallRecord['status'], string] {
  const switched = switches.get(data?.cmd ?? '')
  switch (record.actionType) {
    case CallAction.invited:
      if (record.groupID) return ['end', '结束群聊']
      if (typeof call_end === 'number' && call_end >= 0) return ['end', '已结束']
      return switched ? ['change', switched] : ['send', '发起通话']
    case CallAction.cancelled:
      return ['cancel', '取消通话']
    case CallAction.accepted:
      return switched ? ['change', switched] : ['call', '已接听']
    case CallAction.rejected:
      return ['reject', '拒绝通话']
    case CallAction.unanswered:
      return switched ? ['change', switched] : ['not', '无应答']
    default:
      return [undefined, '']
  }
}

/** Throws when the record's own text can't be read. */
export function decodeCall(value: unknown): DecodedOf<'c2cCalling' | 'groupCalling'> {
  const record = readRecord(value)
  const type = record.groupID ? ('groupCalling' as const) : ('c2cCalling' as const)
  if (record.businessID !== 1) return { type }
  const signal = JSON.parse(record.data) as CallSignalData
  const [status, summary] = describe(record, signal)
  const hasTime = summary === '已结束'
  return {
    type,
    text: summary,
    callType: number(signal.call_type),
    ...(status && { status }),
    ...(hasTime && { time: formateTime(signal.call_end!) }),
  }
}
