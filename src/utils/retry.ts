import { waitForRetry } from '@/shell/network'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createLatest } from './latest'

const FIRST_PAUSE_MS = 2000
const LONGEST_PAUSE_MS = 120_000

/**
 * For work that the session can't do without. The returned function waits for one try; when that fails, more follow in
 * the background, with growing pauses, until one succeeds or the session ends.
 */
export function repeatUntilDone(attempt: () => Promise<boolean>) {
  const latest = createLatest()
  onSessionEnd(latest.cancel)

  async function run(pause: number): Promise<void> {
    const isLatest = latest.start()
    if (await attempt()) return
    void waitForRetry(pause).then(() => (isLatest() ? run(Math.min(2 * pause, LONGEST_PAUSE_MS)) : undefined))
  }

  return () => run(FIRST_PAUSE_MS)
}
