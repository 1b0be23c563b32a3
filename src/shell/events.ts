import { getCurrentScope, onScopeDispose } from 'vue'
import type { CallDirection, CallType } from '@/plugins/calling/types'
import type { TimConversation } from '@/plugins/im/types'

/** The app-wide events, each with its payload. */
export interface AppEvents {
  goChat: ChatTarget
  call: CallParams
  playCallInAudio: void
  playCallAudio: void
  stopCallAudio: void
  onUserLeave: { calltype: number; userId: string }
  cancelled: { calltype: number; isMine?: boolean }
  onUserEnter: { calltype: number; user: string }
  loginFinish: void
  refreshChatUserInfo: void
  refreshContact: void
  refreshFriend: void
  /** A friend application was accepted in the user detail popup. */
  accessApply: void
  /** A friend group was made or changed. */
  updateFriendGroupInfo: void
  /** The remark for a friend may have changed. */
  updateUserInfo: void
  /** Somebody's wish to join or to quit the organisation has been reviewed. */
  refreshOrganizeIndex: void
  /** The organisation's papers were submitted for its certification, by a step that the user has left meanwhile. */
  certificationSubmitted: void
  updateConversationList: void
  /** The listed conversations, whose unread messages the side bar counts. */
  chatBadge: TimConversation[] | undefined
  /** Unread friend applications. */
  friendBadge: number
  /** Brings a found message into view in its chat. */
  RecordSearch: { msgId: string }
  /** The new name of the group whose chat is open. */
  changeChatName: string
  /** A group's profile, owner or administrators were changed on this phone. */
  updateGroupInfo: void
  /** A topic was published, edited or deleted. */
  refreshAllTopic: void
  /** The id of the topic that was edited. */
  topicEdited: string
  refreshFollow: void
  /** The user whose topics are to be shown. */
  showFollowDialog: string
  /** The moments have changed; with an id, only that one. */
  refreshFriendShip: string | number | void
  /** A register's record was saved, by a form that the user has left meanwhile. */
  registerChanged: void
  /** A job was saved. */
  getJobDetail: void
  refreshActivityList: void
  /** An offer or a buy request was saved. */
  refreshBusinessList: void
  /** The followed products, or the counts of their posts, have changed. */
  refreshAttention: void
}

export interface ChatTarget {
  id: string | number
  title?: string
  /** `ConversationType.person`; any other value is a group. */
  type: number | string
  sourceType?: number | string
  sourceId?: number | string
  /** Runs once the chat page is open. */
  success?: () => void
  conversationId?: string
  userId?: string | number
  groupId?: string | number
}

export interface CallParams {
  type: CallDirection
  user: string | string[]
  calltype: CallType
  group?: string
  /** Of outgoing calls only. */
  chatType?: 'C2C' | 'group'
  /** Of invitations only. */
  listenType?: 'onInvited'
}

type Listener<Payload> = (payload: Payload) => unknown
type Arguments<Payload> = void extends Payload ? [payload?: Payload] : [payload: Payload]

/** A bus with the event map `Map`. A listener that fails does not keep the others from hearing. */
export function createEvents<EventMap extends object>() {
  const listeners = new Map<keyof EventMap, Set<Listener<never>>>()

  function on<Name extends keyof EventMap>(name: Name, listener: Listener<EventMap[Name]>) {
    const set = listeners.get(name) ?? new Set()
    listeners.set(name, set.add(listener))
    return () => void set.delete(listener)
  }

  function emit<Name extends keyof EventMap>(name: Name, ...[payload]: Arguments<EventMap[Name]>) {
    for (const listener of Array.from(listeners.get(name) ?? []))
      try {
        ;(listener as Listener<unknown>)(payload)
      } catch (error) {
        reportError(error)
      }
  }

  return { on, emit }
}

export const { on, emit } = createEvents<AppEvents>()

/** For pages and components: the listener goes away with them. */
export function useEvent<Name extends keyof AppEvents>(name: Name, listener: Listener<AppEvents[Name]>) {
  const stop = on(name, listener)
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}
