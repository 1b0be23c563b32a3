/** The lengths of voice notes and videos. */

/** A sound's length in whole seconds, at least one. */
export const secondsOf = (milliseconds: number) => Math.max(1, Math.round(milliseconds / 1000))

/** What is left to hear, as 01:15. */
export function formatRemaining(length: number, played: number) {
  const remaining = Math.max(0, Math.round(length) - played)
  return [Math.floor(remaining / 60), remaining % 60].map(part => String(part).padStart(2, '0')).join(':')
}
