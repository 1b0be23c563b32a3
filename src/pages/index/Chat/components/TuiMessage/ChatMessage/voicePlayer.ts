/** One player for all voice notes: a second one stops the first, and one that scrolls out of sight goes on. */
import { shallowReactive } from 'vue'
import { timKit, type TimMessage } from '@/plugins/im'
import { showToast } from '@/shell/feedback'
import { createPlayer } from '@/shell/sound'
import { secondsOf } from './voice'

export const playing = shallowReactive({
  /** The note that was played last. */
  msgId: '',
  status: 'stop' as 'stop' | 'play',
  /** Whole seconds since it was started. */
  currPlaySecond: 0,
  length: 0,
})

let timer: ReturnType<typeof setInterval> | undefined

function count() {
  playing.currPlaySecond = Math.min(playing.length, playing.currPlaySecond + 1)
}

function rest(second: number) {
  clearInterval(timer)
  playing.status = 'stop'
  playing.currPlaySecond = second
}

const player = createPlayer({
  play() {
    clearInterval(timer)
    playing.status = 'play'
    playing.currPlaySecond = 0
    timer = setInterval(count, 1000)
  },
  pause: () => rest(playing.currPlaySecond),
  ended: () => rest(0),
  error() {
    // Letting go of a sound is reported as one that can't be played.
    if (!playing.msgId) return
    rest(0)
    showToast('该音频暂不支持播放')
  },
})

export async function toggleVoice({ msgId, soundElem }: TimMessage) {
  const wasPlaying = playing.msgId === msgId && playing.status === 'play'
  player.pause()
  if (wasPlaying || !soundElem) return
  Object.assign(playing, { msgId, currPlaySecond: 0, length: secondsOf(soundElem.duration) })
  const path = soundElem.path || (await timKit.downloadSound({ msgId })).path
  // Another note was started, or the chat closed, while this one came.
  if (playing.msgId !== msgId) return
  if (path) await player.play(path)
  else showToast('语音加载失败，请重试')
}

export function stopVoice() {
  playing.msgId = ''
  rest(0)
  player.release()
}
