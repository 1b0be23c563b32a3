import {
  BlobSource,
  BufferTarget,
  Conversion,
  Input,
  MP4,
  Mp4OutputFormat,
  Output,
  QTFF,
  Quality,
  WEBM,
} from 'mediabunny'
import { PlatformRefusal } from './refusal'

const open = (file: File) => new Input({ source: new BlobSource(file), formats: [MP4, QTFF, WEBM] })

/** In seconds. Rejects when the file is no video that a browser knows. */
export async function readDuration(file: File) {
  const input = open(file)
  return input.computeDuration().finally(() => input.dispose())
}

interface Wishes {
  /** Cut after that many. */
  seconds?: number
  /** Bits a second. */
  bitrate?: number
  frameRate?: number
}

/** Writes the video anew as MP4. Rejects where the browser lacks a codec. */
export async function convertVideo(file: File, { seconds, bitrate, frameRate }: Wishes) {
  const input = open(file)
  const target = new BufferTarget()
  try {
    const conversion = await Conversion.init({
      input,
      output: new Output({ format: new Mp4OutputFormat(), target }),
      tracks: 'primary',
      video: bitrate ? { quality: new Quality({ bitrate }), frameRate, forceTranscode: true } : {},
      trim: seconds ? { start: 0, end: seconds } : undefined,
      showWarnings: false,
    })
    // A track that can't be converted would be dropped silently.
    if (!conversion.isValid || conversion.discardedTracks.some(({ track }) => track.isVideoTrack()))
      throw new PlatformRefusal('compressVideo:fail no codec')
    await conversion.execute()
  } finally {
    input.dispose()
  }
  return new File([target.buffer!], file.name.replace(/(\.\w+)?$/, '.mp4'), { type: 'video/mp4' })
}
