import { on } from '@/shell/events'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createPlayer } from '@/shell/sound'
import { vibrate } from '@/shell/vibration'

const RING = '/static/mp3/in.wav'

/** Rings and vibrates as the calls ask for it. */
export function installRingTone() {
  const player = createPlayer()
  let ticker: ReturnType<typeof setInterval> | undefined

  addEventListener('click', () => player.isPlaying() || player.prepare(), { capture: true, once: true })
  const ring = () => void player.play(RING, true)

  function stop() {
    player.stop()
    clearInterval(ticker)
    ticker = undefined
  }

  on('playCallInAudio', () => {
    ticker ??= setInterval(vibrate, 1000, 'long')
    ring()
  })
  on('playCallAudio', ring)
  on('stopCallAudio', stop)
  onSessionEnd(stop)
}
