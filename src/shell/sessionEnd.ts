/** Whatever keeps something of the signed-in user (a cache, a timer, a hand-over record) registers here. */

const endings = new Set<() => unknown>()

export function onSessionEnd(forget: () => unknown) {
  endings.add(forget)
  return () => void endings.delete(forget)
}

/** Runs every registered cleanup, also when one of them fails. */
export async function endSession() {
  await Promise.allSettled([...endings].map(async forget => forget()))
}
