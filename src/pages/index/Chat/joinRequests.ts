/** Requests to join a group. Only the service's own list counts. */
import { TimCode, UNHANDLED, type TimAnswer, type TimGroupApplication, type TimKit } from '@/plugins/im/types'

export type Applicant = Pick<TimGroupApplication, 'groupId' | 'fromUser'>

export const isSameApplicant = (one: Applicant, other: Applicant) =>
  one.groupId === other.groupId && one.fromUser === other.fromUser

/** The requests that wait for this user's decision. */
export async function loadPendingRequests(kit: TimKit) {
  const { code, errMsg, groupApplicationList = [] } = await kit.getGroupApplicationList()
  return {
    code,
    errMsg,
    requests: groupApplicationList.filter(({ handleStatus }) => handleStatus === UNHANDLED),
  }
}

/** One after another, each with a fresh handle: accepting one may renumber the rest. Stops at a refusal. */
export async function acceptApplicants(kit: TimKit, applicants: Applicant[]): Promise<TimAnswer> {
  for (const applicant of applicants) {
    const pending = await loadPendingRequests(kit)
    if (pending.code !== TimCode.ok) return pending
    const request = pending.requests.find(other => isSameApplicant(other, applicant))
    const answer = request && (await kit.acceptGroupApplication({ index: request.index }))
    if (answer && answer.code !== TimCode.ok) return answer
  }
  return { code: TimCode.ok }
}
