import { reactive, watch } from 'vue'
import { delItem, getItem, setItem } from '@/utils/storage'
import type { Mention } from './mentions'

interface Draft {
  text: string
  atUserList: Mention[]
}

/** What is being written in a chat. It outlives the page and the app, and goes when it was sent. */
export function useDraft(conversationId: string) {
  const key = `chatDraft_${conversationId}`
  const draft = reactive<Draft>(getItem<Draft>(key) || { text: '', atUserList: [] })
  watch(draft, () => (draft.text ? setItem(key, { ...draft }) : delItem(key)))
  return draft
}
