import { onUnmounted } from 'vue'
import { timKit } from '@/plugins/im'
import { onNetworkChange } from '@/shell/network'

/** For what a message could not show without a line. */
export function onLineBack(again: () => unknown) {
  onUnmounted(timKit.onConversation(({ type }) => type === 'onSyncServerFinish' && again()))
  // The line can outlive a gap in the network.
  onUnmounted(onNetworkChange(isBack => isBack && again()))
}
