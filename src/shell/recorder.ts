import { keepTemporary } from './files'
import { PlatformRefusal } from './refusal'

export interface Recorded {
  tempFilePath: string
  /** In milliseconds. */
  duration: number
  /** In bytes. */
  fileSize: number
}

export interface Recording {
  /** Resolves when the recording ends; null when it was discarded, or stopped before the microphone was open. */
  finished: Promise<Recorded | null>
  stop(): void
  discard(): void
  /** How loud it is now, from 0 to 1. */
  level(): number
}

const formats = ['audio/mp4;codecs=mp4a.40.2', 'audio/webm;codecs=opus']

async function openMicrophone() {
  const sound = { channelCount: 1, sampleRate: 44_100 }
  const opening = navigator.mediaDevices?.getUserMedia({ audio: sound })
  if (!opening) throw new PlatformRefusal('startRecord:fail no microphone')
  return opening.catch((error: DOMException) => {
    throw new PlatformRefusal(
      `startRecord:fail ${error.name === 'NotAllowedError' ? 'auth deny' : error.name}`,
    )
  })
}

function measureLevel(stream: MediaStream) {
  const context = new AudioContext()
  const analyser = context.createAnalyser()
  context.createMediaStreamSource(stream).connect(analyser)
  const samples = new Float32Array(analyser.fftSize)
  return {
    level() {
      analyser.getFloatTimeDomainData(samples)
      return Math.min(1, Math.sqrt(samples.reduce((sum, value) => sum + value * value, 0) / samples.length))
    },
    close: () => void context.close(),
  }
}

/**
 * `finished` rejects when the user refuses the microphone. Opening it can take a moment: `hasStarted` is called when
 * the first sound is recorded.
 */
export function startRecording(maxDuration = 60_000, hasStarted?: () => unknown): Recording {
  let isStopped = false
  let isDiscarded = false
  let recorder: MediaRecorder | undefined
  let meter: ReturnType<typeof measureLevel> | undefined

  async function record() {
    const stream = await openMicrophone()
    const close = () => stream.getTracks().forEach(track => track.stop())
    if (isStopped) {
      close()
      return null
    }
    const mimeType = formats.find(format => MediaRecorder.isTypeSupported(format))
    recorder = new MediaRecorder(stream, { mimeType, audioBitsPerSecond: 192_000 })
    meter = measureLevel(stream)
    const parts: Blob[] = []
    recorder.addEventListener('dataavailable', ({ data }) => parts.push(data))
    const ended = new Promise(resolve => recorder!.addEventListener('stop', resolve))
    recorder.start()
    const start = performance.now()
    hasStarted?.()
    const timer = setTimeout(stop, maxDuration)
    await ended
    const duration = Math.min(maxDuration, Math.round(performance.now() - start))
    clearTimeout(timer)
    meter.close()
    close()
    if (isDiscarded) return null
    const type = recorder.mimeType
    const file = new File(parts, type.includes('mp4') ? 'record.m4a' : 'record.webm', { type })
    return { tempFilePath: keepTemporary(file), duration, fileSize: file.size }
  }

  function stop() {
    isStopped = true
    if (recorder?.state === 'recording') recorder.stop()
  }

  return {
    finished: record(),
    stop,
    discard() {
      isDiscarded = true
      stop()
    },
    level: () => meter?.level() ?? 0,
  }
}
