/** The voice notes that were started in this chat. Each has a player of its own; one that scrolls out of sight goes on. */
import { shallowReactive } from 'vue'
import { timKit, type TimMessage } from '@/plugins/im'
import { showToast } from '@/shell/feedback'
import { createPlayer } from '@/shell/sound'
import { keyOf } from '@/utils/messages/key'
import { secondsOf } from './voice'

function createVoice(length: number) {
  let timer: ReturnType<typeof setInterval> | undefined
  const state = shallowReactive({
    status: 'stop' as 'stop' | 'play',
    /** Whole seconds since it was started. */
    currPlaySecond: 0,
  })

  function stopAt(second: number) {
    clearInterval(timer)
    Object.assign(state, { status: 'stop', currPlaySecond: second })
  }

  const player = createPlayer({
    play() {
      clearInterval(timer)
      Object.assign(state, { status: 'play', currPlaySecond: 0 })
      timer = setInterval(() => (state.currPlaySecond = Math.min(length, state.currPlaySecond + 1)), 1000)
    },
    pause: () => stopAt(state.currPlaySecond),
    ended: () => stopAt(0),
    error() {
      stopAt(0)
      showToast('该音频暂不支持播放')
    },
  })
  return { state, player }
}

const voices = shallowReactive(new Map<string, ReturnType<typeof createVoice>>())

/** The playback state of a note; undefined before it is played for the first time. */
export const voiceOf = (message: TimMessage) => voices.get(keyOf(message))?.state

export async function toggleVoice(message: TimMessage) {
  const { msgId, soundElem } = message
  if (!soundElem) return
  const key = keyOf(message)
  const voice = voices.get(key) ?? createVoice(secondsOf(soundElem.duration))
  voices.set(key, voice)
  if (voice.state.status === 'play') return voice.player.pause()
  const path = soundElem.path || (await timKit.downloadSound({ msgId })).path
  // The chat was left while the sound came.
  if (voices.get(key) !== voice) return
  if (path) await voice.player.play(path)
  else showToast('语音加载失败，请重试')
}

export function stopVoices() {
  for (const { player } of voices.values()) player.pause()
  voices.clear()
}
