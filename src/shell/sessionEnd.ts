/** Whatever keeps something of the signed-in user (a cache, a timer, a hand-over record) registers here. */

const endings = new Set<() => unknown>()

export function onSessionEnd(forget: () => unknown) {
  endings.add(forget)
  return () => void endings.delete(forget)
}

let ended = 0

/** Gives the function that tells whether the present session has ended since: whoever waits asks it before he goes on. */
export function watchSession() {
  const before = ended
  return () => ended !== before
}

/** A database may not answer, or another tab that sleeps may hold on to it: nobody waits for that. */
const LONGEST_MS = 1000

/** Runs every registered cleanup, also when one of them fails. */
export async function endSession() {
  ended++
  const all = Promise.allSettled([...endings].map(async forget => forget()))
  await Promise.race([all, new Promise(resolve => setTimeout(resolve, LONGEST_MS))])
}
