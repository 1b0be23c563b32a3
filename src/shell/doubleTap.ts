import { getSystemInfo } from './phone'

type Tap = Pick<MouseEvent, 'detail' | 'timeStamp' | 'clientX' | 'clientY'>

const LONGEST_MS = 400
const FARTHEST_PX = 40

/** Whether a tap is the second of a double tap. iOS never counts it in `detail`: there, time and place tell. */
export function isSecondTap(tap: Tap, last: Tap | undefined, platform = getSystemInfo().platform) {
  if (platform !== 'ios' || !last) return tap.detail > 1
  const distance = Math.hypot(tap.clientX - last.clientX, tap.clientY - last.clientY)
  return tap.timeStamp - last.timeStamp < LONGEST_MS && distance < FARTHEST_PX
}
