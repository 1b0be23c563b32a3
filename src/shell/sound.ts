export interface PlayerEvents {
  play?: () => void
  pause?: () => void
  ended?: () => void
  error?: () => void
}

/** An independent audio player: its callers see to it that only one plays at a time. */
export function createPlayer(events: PlayerEvents = {}) {
  const audio = new Audio()
  for (const [name, listener] of Object.entries(events)) audio.addEventListener(name, () => listener())

  function stop() {
    audio.pause()
    audio.currentTime = 0
  }

  return {
    isPlaying: () => !audio.paused,
    /** Call it in a tap: iOS plays without one, as when a call comes in, only with a player that a tap has loaded. */
    prepare: () => audio.load(),
    /** From the beginning. */
    async play(address: string, isLooping = false) {
      audio.src = address
      audio.loop = isLooping
      // The error event reports failures; autoplay rules block any sound before the first tap.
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
