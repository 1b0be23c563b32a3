/** What the recorder tells the user while a finger holds it. */

const CANCEL_PX = 100
const HINT_PX = 20

/** `up`: how far the finger has moved upwards, in CSS pixels. */
export function describeSlide(up: number) {
  if (up > CANCEL_PX) return { title: '松开手指，取消发送', canSend: false }
  return { title: up > HINT_PX ? '上划可取消' : '正在录音', canSend: true }
}

export const MIN_DURATION_MS = 1000
export const MAX_DURATION_MS = 60_000
