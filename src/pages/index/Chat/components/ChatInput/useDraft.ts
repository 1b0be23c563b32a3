import { reactive, watch } from 'vue'
import type { TimMessage } from '@/plugins/im'
import { chatDraftKey } from '@/utils/chatDrafts'
import { delItem, getItem, setItem } from '@/shell/storage'
import type { Conversation } from '../../conversation'
import type { Mention } from './mentions'

export interface Draft {
  /** Of the chat. */
  title: string
  text: string
  atUserList: Mention[]
  /** The message that it answers. */
  quote?: TimMessage
}

/** What is being written in a chat. It outlives the page and the app, and goes when it was sent. */
export function useDraft({ id, title }: Pick<Conversation, 'id' | 'title'>) {
  const key = chatDraftKey(id)
  const draft = reactive<Draft>({ text: '', atUserList: [], ...getItem<Draft>(key), title })
  watch(draft, () => (draft.text ? setItem(key, { ...draft }) : delItem(key)))
  return draft
}
