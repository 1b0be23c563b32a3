/** Keeps the screen awake: a phone that sleeps may take the microphone from the app. */
export function createScreenLock() {
  let lock: Promise<WakeLockSentinel | undefined> | undefined
  return {
    hold: () => void (lock ??= navigator.wakeLock?.request('screen').catch(() => undefined)),
    release() {
      void lock?.then(held => held?.release())
      lock = undefined
    },
  }
}
