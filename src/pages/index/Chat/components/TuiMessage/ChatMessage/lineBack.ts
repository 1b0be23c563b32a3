import { onUnmounted } from 'vue'
import { timKit } from '@/plugins/im'
import { onNetworkChange } from '@/shell/network'

/** Runs `again` when the connection is back, for what a message could not load without one. */
export function onLineBack(again: () => unknown) {
  onUnmounted(timKit.onConversation(({ type }) => type === 'onSyncServerFinish' && again()))
  // After a short gap in the network the messaging connection may still stand, and tells of no sync.
  onUnmounted(onNetworkChange(isBack => isBack && again()))
}
