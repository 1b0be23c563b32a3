import { showToast } from '@/shell/feedback'
import type { Socket } from '../../keepConnected'
import type { CallType, TrtAnswer, TrtCall, TrtCallEvent } from '../types'
import { makeId, notLoggedIn, openLine } from './line'
import type { Media } from './media'
import type { Notice, Order } from './protocol'

const ANSWER_MS = 10_000

const done: TrtAnswer = { code: 0 }
const noConnection: TrtAnswer = { code: 9508, errMsg: '网络连接不可用' }
const refusal = (errMsg: string): TrtAnswer => ({ code: 20_100, errMsg })

interface CurrentCall {
  callId: string
  /** Who is in it, or may still come. */
  others: Set<string>
  /** Of an invitation that the user has not answered. */
  inviter?: string
  /** Not answered by the service yet. */
  asked?: { order: Order; reply: (answer: TrtAnswer) => void }
}

type Invitation = Notice & { is: 'event'; event: { type: 'onInvited' } }

interface CallsHooks {
  open: () => Socket
  report: (event: TrtCallEvent) => void
  media: Pick<Media, 'begin' | 'connect' | 'take' | 'disconnect' | 'end'>
}

/** The user's calls: at most one at a time, and who is in it. */
export function createCalls({ open, report, media }: CallsHooks) {
  let user: { userId: string; userSig: string } | undefined
  let line: ReturnType<typeof openLine> | undefined
  let iceServers: RTCIceServer[] = []
  let current: CurrentCall | undefined
  /** An invitation that arrived while the user's own call was being placed. It rings when that is over. */
  let next: Invitation | undefined

  function ring(invitation: Invitation) {
    const { userId: inviter, userIds } = invitation.event
    const others = new Set([...userIds, inviter].filter(userId => userId !== user?.userId))
    current = { callId: invitation.callId, others, inviter }
    report(invitation.event)
  }

  function finish() {
    current?.asked?.reply(refusal('通话已结束'))
    current = undefined
    media.end()
    // The page of the last call closes first.
    setTimeout(() => {
      if (!next || current) return
      const invitation = next
      next = undefined
      ring(invitation)
    })
  }

  function onEvent(event: TrtCallEvent) {
    if (event.type === 'onUserEnter') media.connect(event.userId, user!.userId < event.userId)
    else {
      current?.others.delete(event.userId)
      media.disconnect(event.userId)
    }
    report(event)
    if (current?.inviter === event.userId) finish()
  }

  function onNotice(notice: Notice) {
    if (notice.is === 'event' && notice.event.type === 'onInvited') {
      if (current) next = notice as Invitation
      else ring(notice as Invitation)
      return
    }
    if (notice.callId === next?.callId && notice.is === 'event' && notice.event.userId === next.event.userId)
      next = undefined
    if (!current || notice.callId !== current.callId) return
    if (notice.is === 'answer') current.asked?.reply({ code: notice.code, errMsg: notice.errMsg })
    if (notice.is === 'event') onEvent(notice.event)
    if (notice.is === 'signal') media.take(notice.from, notice.signal)
    if (notice.is === 'over') finish()
  }

  /** Puts the user into a call and waits for the service's acknowledgement. */
  async function enter(order: Order, others: Iterable<string>): Promise<TrtAnswer> {
    if (!line) return notLoggedIn
    const { callId } = order
    const entered: CurrentCall = { callId, others: new Set(others) }
    current = entered
    media.begin(iceServers, (to, signal) => line?.send({ is: 'signal', callId, to, signal }))
    const answer = await new Promise<TrtAnswer>(resolve => {
      const deadline = setTimeout(() => reply(noConnection), ANSWER_MS)
      function reply(result: TrtAnswer) {
        clearTimeout(deadline)
        entered.asked = undefined
        resolve(result)
      }
      entered.asked = { order, reply }
      line?.send(order)
    })
    if (answer.code !== 0 && current === entered) leave()
    return answer
  }

  function place(userIdList: string[], type: CallType, groupId = '') {
    if (current) return Promise.resolve(refusal('你正在通话中'))
    return enter({ is: 'call', callId: makeId(), userIdList, type, groupId }, userIdList)
  }

  function leave() {
    if (!current) return done
    line?.send({ is: 'leave', callId: current.callId })
    finish()
    return done
  }

  function drop() {
    for (const userId of current?.others ?? []) onEvent({ type: 'onUserLeave', userId })
    leave()
  }

  function onDropped() {
    // A call that is still being placed has a deadline of its own.
    if (!current || current.asked) return
    showToast('网络已断开，通话结束', 3000, false)
    drop()
  }

  function onForgotten() {
    next = undefined
    // Only now does the service hear of this call.
    if (current?.asked?.order.is === 'call') line!.send(current.asked.order)
    else drop()
  }

  function logout() {
    next = undefined
    leave()
    line?.close()
    line = undefined
    user = undefined
  }

  const calls = {
    async login({ userId, userSig }) {
      if (line && user?.userId === userId) {
        user = { userId, userSig }
        return line.ready
      }
      logout()
      user = { userId, userSig }
      const opened = openLine({
        open,
        signature: () => user!,
        onNotice,
        onWelcome(welcome) {
          iceServers = welcome.iceServers ?? []
          // A refused line closes itself; the next login, with a new signature, opens another.
          if (welcome.code !== 0 && line === opened) line = undefined
        },
        onDropped,
        onForgotten,
      })
      line = opened
      const answer = await opened.ready
      if (answer.code !== 0 && line === opened) logout()
      return answer
    },
    call: ({ userId, type }) => place([userId], type),
    groupCall: ({ userIdList, type, groupId }) => place(userIdList, type, groupId),
    accept: async () =>
      current?.inviter
        ? enter({ is: 'accept', callId: current.callId }, current.others)
        : refusal('通话已结束'),
    reject: async () => (current?.inviter ? leave() : done),
    hangup: async () => leave(),
  } satisfies Partial<TrtCall>

  return {
    ...calls,
    logout,
    /** The window closes: the others need not wait for somebody who is gone. An invitation may ring again. */
    close: () => void (current && !current.inviter && leave()),
  }
}
