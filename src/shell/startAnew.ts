/** Loads the app anew, where that disturbs nobody. */
import { feedback } from './feedback'
import { whenIdle } from './idle'
import { pendingNavigations } from './navigation'
import { isOnline, isTransferring } from './network'
import { areSafe } from './spares'

const LOOK_MS = 1000
/** Should the reason come back at once, the app is not loaded again and again. */
const SHORTEST_RUN_MS = 60_000

/** Also with the keyboard up, or with a menu, a picker or a question open. */
const isTyping = () => Boolean(document.activeElement?.closest('input, textarea, .van-popup'))

/** Only there does a reload lose nobody's place: a start opens the chats. */
const areChatsShown = () =>
  Boolean(document.querySelector('.page--top .conversations')?.getClientRects().length)

/** Whether the browser would ask before it leaves the page, as for half a comment. An iPhone's would not. */
const isAtRisk = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))

const isQuiet = () =>
  performance.now() > SHORTEST_RUN_MS &&
  areChatsShown() &&
  !pendingNavigations.value &&
  !feedback.notice &&
  !feedback.modals.length &&
  !isTyping() &&
  !isTransferring() &&
  areSafe() &&
  !isAtRisk() &&
  (isOnline() || Boolean(navigator.serviceWorker?.controller))

const look = () => (isQuiet() ? location.reload() : void setTimeout(() => whenIdle(look), LOOK_MS))

let isWanted = false

export function startAnewSoon() {
  if (!isWanted) whenIdle(look)
  isWanted = true
}
