import { inject, reactive } from 'vue'
import { TrtCall } from '@/plugins/calling'
import { timKit, type TimFriendInfo } from '@/plugins/im'
import { emit, useEvent } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import type { PageWindow } from '@/shell/navigation'
import { onUnload, PAGE, usePage } from '@/shell/page'
import { isOverWithout, readCall, type CallRecord } from './callRules'
import { loadPeople } from './people'

interface CallScreen extends CallRecord {
  /** The other participants and, last, the user. Empty until they are loaded. */
  people: TimFriendInfo[]
  /** When the first of the others was there. */
  startedAt: number
  isFrontCamera: boolean
}

/** The page makes it, and the two windows over the page share it. */
const screens = new WeakMap<PageWindow, CallScreen>()

export const useCallScreen = () => screens.get(inject(PAGE)!)!

/** Shows the call of the page's query from here to its end, and places it when it is the user's own. */
export function openCallScreen() {
  const { query, back } = usePage<'/pages/common/conversation/conversation'>()
  const call = reactive<CallScreen>({ ...readCall(query), people: [], startedAt: 0, isFrontCamera: true })
  screens.set(inject(PAGE)!, call)
  const called = [...call.others]
  const inviter = call.stage === 'invited' ? called.at(-1) : undefined
  let isOver = false

  function finish() {
    if (isOver) return
    isOver = true
    void back()
    emit('stopCallAudio')
  }

  let left = ''
  useEvent('onUserLeave', ({ userId }) => {
    left = userId
    call.others = call.others.filter(other => other !== userId)
  })
  useEvent('cancelled', ({ isMine }) => {
    if (isMine || isOverWithout(left, call, inviter)) finish()
  })
  useEvent('onUserEnter', () => {
    call.stage = 'connected'
    call.group = ''
    call.startedAt ||= performance.now()
  })

  // Also when the page goes another way than by its buttons: nobody may talk on without seeing the call.
  onUnload(() => {
    if (isOver) return
    isOver = true
    void TrtCall?.reject()
    void TrtCall?.hangup()
    emit('stopCallAudio')
  })

  async function place() {
    const { calltype: type, group: groupId } = call
    const answer = await (groupId
      ? TrtCall?.groupCall({ userIdList: called, type, groupId })
      : TrtCall?.call({ userId: called[0]!, type }))
    if (isOver || answer?.code === 0) return
    showToast(answer?.errMsg ?? '通话服务不可用')
    endCall(call)
  }

  // The caller is shown first.
  const others = inviter ? [...called].reverse() : called
  void loadPeople([...others, timKit.getLoginUser()]).then(people => (call.people = people))
  if (call.stage === 'calling') void place()
}

/** The user's own end of it. */
export const endCall = ({ calltype }: CallRecord) => emit('cancelled', { calltype, isMine: true })
