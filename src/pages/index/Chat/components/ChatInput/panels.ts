/** What opens below the input row. It loads after the chat page, and then opens at once, also without a network. */
import { defineAsyncComponent } from 'vue'
import { whenIdle } from '@/shell/idle'

const loadEmoji = () => import('../TuiMessage/ChatMessage/TimEmoji.vue')
const loadMore = () => import('./MorePanel.vue')
const loadRecord = () => import('../Record/RecordInput.vue')

export const TimEmoji = defineAsyncComponent(loadEmoji)
export const MorePanel = defineAsyncComponent(loadMore)
export const RecordInput = defineAsyncComponent(loadRecord)

whenIdle(() => Promise.all([loadEmoji(), loadMore(), loadRecord()]).catch(() => undefined))
