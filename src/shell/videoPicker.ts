import { showToast } from './feedback'
import { chooseFiles, type SourceType } from './fileInput'
import { keepTemporary, readFile } from './files'
import { loadCode } from './lateCode'
import { PlatformRefusal } from './refusal'

export interface PickedVideo {
  tempFilePath: string
  /** In seconds. */
  duration: number
  /** In bytes. */
  size: number
}

// A recorder that was told to stop after a minute still writes a few frames more.
const TOLERANCE_SECONDS = 1

/** One video. A recording is cut at `maxDuration` seconds; a longer one from the album is refused. */
export async function pickVideo(source: SourceType | undefined, maxDuration: number): Promise<PickedVideo> {
  const [file] = await chooseFiles('video/*', source)
  const { readDuration, convertVideo } = await loadCode(() => import('./videoConverter'))
  const duration = await readDuration(file).catch(() => {
    showToast('暂不支持上传此格式的视频！')
    throw new PlatformRefusal('chooseVideo:fail unknown format')
  })
  if (duration <= maxDuration + TOLERANCE_SECONDS)
    return { tempFilePath: keepTemporary(file), duration, size: file.size }
  if (source !== 'camera') {
    showToast(`视频最长${maxDuration}秒`)
    throw new PlatformRefusal('chooseVideo:fail too long')
  }
  const cut = await convertVideo(file, { seconds: maxDuration })
  return { tempFilePath: keepTemporary(cut), duration: maxDuration, size: cut.size }
}

/** Writes a smaller copy: kilobits and frames a second. Rejects where the browser can't. */
export async function compressVideo(path: string, { bitrate = 1080, fps = 30 } = {}) {
  const { convertVideo } = await loadCode(() => import('./videoConverter'))
  const file = await convertVideo(await readFile(path), { bitrate: bitrate * 1000, frameRate: fps })
  return { tempFilePath: keepTemporary(file), size: file.size }
}
