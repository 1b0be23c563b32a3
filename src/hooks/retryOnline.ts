import { onScopeDispose } from 'vue'
import { reportUnexpected } from '@/shell/expected'
import { onNetworkChange } from '@/shell/network'

/** What could not be read is read as soon as the phone has a line again. */
export const retryOnline = (isMissing: () => boolean, read: () => Promise<unknown>) =>
  onScopeDispose(
    onNetworkChange(isOnline => isOnline && isMissing() && void read().catch(reportUnexpected)),
    true,
  )
