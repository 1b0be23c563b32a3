/** The lengths of voice notes and videos. */
import { showClock } from '@/utils/numbers'

/** A sound's length in whole seconds, at least one. */
export const secondsOf = (milliseconds: number) => Math.max(1, Math.round(milliseconds / 1000))

/** What is left to hear, as 01:15. */
export const formatRemaining = (length: number, played: number) =>
  showClock(Math.max(0, Math.round(length) - played))
