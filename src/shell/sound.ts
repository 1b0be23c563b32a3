export interface PlayerEvents {
  play?: () => void
  pause?: () => void
  ended?: () => void
  error?: () => void
}

/** A player of its own; that only one plays at a time is up to those who have them. */
export function createPlayer(events: PlayerEvents = {}) {
  const audio = new Audio()
  for (const [name, listener] of Object.entries(events)) audio.addEventListener(name, () => listener())

  function stop() {
    audio.pause()
    audio.currentTime = 0
  }

  return {
    isPlaying: () => !audio.paused,
    /** From the beginning. The address of a saved file comes from `fileUrl`. */
    async play(address: string, isLooping = false) {
      audio.src = address
      audio.loop = isLooping
      // What can't be played is told by the event; a ring before the first tap stays silent.
      await audio.play().catch(() => undefined)
    },
    pause: () => audio.pause(),
    stop,
    /** When its owner goes away. */
    release() {
      audio.pause()
      audio.removeAttribute('src')
      audio.load()
    },
  }
}
