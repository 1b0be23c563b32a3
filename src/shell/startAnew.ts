/** Loads the app anew, where that disturbs nobody. */
import { socialPage } from '@/pages'
import { feedback } from './feedback'
import { whenIdle } from './idle'
import { isOnTop, pendingNavigations } from './navigation'
import { isOnline, isTransferring } from './network'
import { areSafe } from './spares'

const LOOK_MS = 1000
/** Should the reason come back at once, the app is not loaded again and again. */
const SHORTEST_RUN_MS = 60_000

/** Also with the keyboard up, or with a menu, a picker or a question open. */
const isTyping = () => Boolean(document.activeElement?.closest('input, textarea, .van-popup'))

const isQuiet = () =>
  performance.now() > SHORTEST_RUN_MS &&
  isOnTop(socialPage) &&
  !pendingNavigations.value &&
  !feedback.notice &&
  !feedback.modals.length &&
  !isTyping() &&
  !isTransferring() &&
  areSafe() &&
  (isOnline() || Boolean(navigator.serviceWorker?.controller))

const look = () => (isQuiet() ? location.reload() : void setTimeout(() => whenIdle(look), LOOK_MS))

let isWanted = false

export function startAnewSoon() {
  if (!isWanted) whenIdle(look)
  isWanted = true
}
