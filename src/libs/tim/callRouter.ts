/** Opens the call page for every call, and tells it what the calling service reports. */
import type { TrtCall, TrtCallEvent } from '@/plugins/calling'
import { CallDirection, CallType } from '@/plugins/calling/types'
import { emit, on, type CallParams } from '@/shell/events'
import { clearTheWay } from '@/shell/lateCode'
import { navigateTo, windows } from '@/shell/navigation'
import { getSystemInfo } from '@/shell/phone'
import { buildRoute } from '@/shell/routes'
import { useUserInfo } from '@/store/modules/userInfo'
import { installRingTone } from './ringTone'

const ANSWER_MS = 30_000

let calls: TrtCall | undefined
/** Of the latest call or invitation. */
let calltype = 0
/** Pending while the call page, or the first page after a login, is still opening. */
let opening: Promise<unknown> | undefined
let unanswered: ReturnType<typeof setTimeout> | undefined

async function openCall(call: CallParams) {
  // The second tap of two quick ones.
  if (opening && call.type === CallDirection.outgoing) return
  emit(call.listenType === 'onInvited' ? 'playCallInAudio' : 'playCallAudio')
  calltype = call.calltype
  const { type, user, group = '', listenType, chatType } = call
  const query = {
    type,
    user: JSON.stringify([user].flat()),
    calltype: call.calltype,
    group,
    listenType,
    chatType,
  }
  // A call does not wait behind a page whose download hangs.
  clearTheWay()
  const page = navigateTo(buildRoute('/pages/common/conversation/conversation', query), 'rise')
  opening = page.catch(() => undefined)
  try {
    const opened = await page
    if (chatType) waitForAnswer(() => windows.stack.includes(opened))
  } catch (error) {
    emit('stopCallAudio')
    throw error
  } finally {
    opening = undefined
  }
}

/** Ends a call that nobody answers, unless its page has closed: another call may be under way by then. */
function waitForAnswer(isOpen: () => boolean) {
  clearTimeout(unanswered)
  unanswered = setTimeout(() => {
    if (!isOpen()) return
    void calls?.hangup()
    emit('stopCallAudio')
    emit('cancelled', { calltype: CallType.video, isMine: true })
  }, ANSWER_MS)
}

function takeInvitation(event: TrtCallEvent & { type: 'onInvited' }) {
  const { userId: own } = useUserInfo()
  emit('call', {
    user: [...event.userIds.filter(id => id !== own), event.userId],
    type: CallDirection.incoming,
    calltype: event.calltype,
    group: event.groupId,
    listenType: 'onInvited',
  })
  if (isAndroid()) void calls?.screenOn()
}

const isAndroid = () => getSystemInfo().platform === 'android'

function takeEvent(event: TrtCallEvent) {
  // The page must hear it, also when the caller gives up while it loads; and one page opens after the other.
  if (opening) return void opening.then(() => takeEvent(event))
  if (event.type === 'onInvited') return takeInvitation(event)
  if (event.type === 'onUserEnter') {
    emit('stopCallAudio')
    clearTimeout(unanswered)
    return emit('onUserEnter', { user: event.userId, calltype })
  }
  if (isAndroid()) void calls?.screenOff()
  // The page drops the user first, and then decides whether anybody is left.
  emit('onUserLeave', { calltype, userId: event.userId })
  emit('cancelled', { calltype })
}

/** After each successful login; the listeners are there once. The first page would close a call page that came before it. */
export function startCallRouter(service: TrtCall, firstPage: Promise<unknown>) {
  if (isAndroid()) void service.requestOverlay()
  opening = firstPage.finally(() => (opening = undefined))
  if (calls) return
  calls = service
  installRingTone()
  on('call', openCall)
  service.addDelegate(takeEvent)
}
