import { keepTemporary } from '@/shell/files'

const DEFAULT_COVER = '/static/img/index/videoImg.png'
const TIMEOUT_MS = 4000

function once(video: HTMLVideoElement, event: string) {
  return new Promise<void>((resolve, reject) => {
    video.addEventListener(event, () => resolve(), { once: true })
    video.addEventListener('error', reject, { once: true })
    setTimeout(reject, TIMEOUT_MS)
  })
}

async function drawFirstPicture(url: string) {
  const video = document.createElement('video')
  Object.assign(video, { muted: true, playsInline: true, preload: 'auto', src: url })
  await once(video, 'loadeddata')
  // The very first picture of a recording is often black.
  const isMoved = once(video, 'seeked')
  video.currentTime = Math.min(0.1, video.duration / 2 || 0)
  await isMoved
  const canvas = document.createElement('canvas')
  const scale = Math.min(1, 640 / Math.max(video.videoWidth, video.videoHeight))
  canvas.width = Math.round(video.videoWidth * scale)
  canvas.height = Math.round(video.videoHeight * scale)
  canvas.getContext('2d')!.drawImage(video, 0, 0, canvas.width, canvas.height)
  return new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(picture => (picture ? resolve(picture) : reject()), 'image/jpeg', 0.8),
  )
}

/** A picture from the video's beginning; the built-in one when this phone can't show the video. */
export async function coverOf(url: string) {
  try {
    const picture = await drawFirstPicture(url)
    return keepTemporary(new File([picture], 'cover.jpg', { type: 'image/jpeg' }))
  } catch {
    return DEFAULT_COVER
  }
}
