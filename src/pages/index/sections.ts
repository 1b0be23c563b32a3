import type { Component } from 'vue'
import { lateComponent } from '@/components/layout/lateComponent'
import { ReceiveOpt } from '@/plugins/im/types'
import type { AppEvents } from '@/shell/events'
import Conversations from './Chat/index.vue'
import Contacts from './Contact/List.vue'

export interface Section {
  name: string
  icon: string
  /** Emitted when it comes into view. */
  event?: 'refreshChatUserInfo' | 'refreshContact'
  /** Hidden while another one is shown, and lives as long as the tab; else it starts afresh at each visit. */
  isKept: boolean
  /** A kept one that counts for no badge: it is made at its first visit, and costs the start nothing. */
  isLazy?: boolean
  screen: Component
}

/** The sections of the social tab, by the numbers under which others open them. */
export const sections: Section[] = [
  {
    name: '聊天',
    icon: 'icon-siliao',
    event: 'refreshChatUserInfo',
    isKept: true,
    screen: Conversations,
  },
  {
    name: '冻友圈',
    icon: 'icon-pengyouquan1',
    isKept: true,
    isLazy: true,
    screen: lateComponent(() => import('./FriendShip/FriendShip.vue')),
  },
  {
    name: '交易',
    icon: 'icon-hezuo',
    isKept: false,
    screen: lateComponent(() => import('./Trading/Trading.vue')),
  },
  {
    name: '圈子',
    icon: 'icon-shequ',
    isKept: true,
    isLazy: true,
    screen: lateComponent(() => import('./Community/Community.vue')),
  },
  {
    name: '通讯录',
    icon: 'icon-tongxunlu',
    event: 'refreshContact',
    isKept: true,
    screen: Contacts,
  },
  {
    name: '行业资源',
    icon: 'icon-ziyuan2',
    isKept: false,
    screen: lateComponent(() => import('./Resources/Resources.vue')),
  },
]

/** Unread messages, without the conversations that do not disturb. */
export const countUnread = (conversations: AppEvents['chatBadge'] = []) =>
  conversations.reduce(
    (sum, { unreadCount, recvOpt }) => (recvOpt === ReceiveOpt.doNotDisturb ? sum : sum + unreadCount),
    0,
  )
