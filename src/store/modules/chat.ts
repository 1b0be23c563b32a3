import { defineStore } from 'pinia'
import type { ChatTarget } from '@/shell/events'
import { navigateTo } from '@/shell/navigation'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

const useStore = defineStore('chat', {
  state: () => ({ chatParams: undefined as ChatTarget | undefined }),
  actions: {
    setParams(params: ChatTarget | undefined) {
      this.chatParams = params
    },
    /** The parameters for the chat page, which reads them once. */
    takeChatParams() {
      const params = this.chatParams
      this.chatParams = undefined
      return params && { ...params }
    },
    async goChat(params: ChatTarget) {
      this.setParams(params)
      await navigateTo('/pages/index/Chat/chat')
      params.success?.()
    },
  },
})

export const useChat = () => useStore(store)

onSessionEnd(() => useChat().setParams(undefined))
