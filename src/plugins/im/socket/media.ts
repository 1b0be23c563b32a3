/** The files of messages: loaded with the first one that the user sends. */
import { TimCode, type TimProgress } from '../types'
import type { Draft } from './outbox'

const THUMBNAIL_PX = 480

export interface MediaFiles {
  file: Blob
  snapshot?: Blob
}

/** Brings a file to the service and answers its address. */
export type Upload = (file: Blob, onProgress?: TimProgress) => Promise<string>

const read = async (path: string) => (await fetch(path)).blob()

async function readFiles({ imageElem, soundElem, videoElem }: Draft): Promise<MediaFiles> {
  const path = (imageElem ?? soundElem ?? videoElem)!.path
  return { file: await read(path), ...(videoElem && { snapshot: await read(videoElem.snapshotPath) }) }
}

/** The message with addresses at which this page can read its files. */
function localPaths(
  { imageElem, soundElem, videoElem }: Draft,
  { file, snapshot }: MediaFiles,
): Partial<Draft> {
  const path = URL.createObjectURL(file)
  if (imageElem) return { imageElem: { ...imageElem, path } }
  if (soundElem) return { soundElem: { ...soundElem, path } }
  return { videoElem: { ...videoElem!, path, snapshotPath: snapshot ? URL.createObjectURL(snapshot) : '' } }
}

/** A picture small enough for a row of the chat, with the size of the full one; the full one when it can't be drawn. */
async function shrink(file: Blob) {
  try {
    const picture = await createImageBitmap(file)
    const { width, height } = picture
    const scale = Math.min(1, THUMBNAIL_PX / Math.max(width, height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(width * scale)
    canvas.height = Math.round(height * scale)
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const small = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.8))
    return { size: { width, height }, small: scale < 1 && small ? small : file }
  } catch {
    return { size: {}, small: file }
  }
}

export function createMedia(send: Upload) {
  async function upload(
    { imageElem, soundElem, videoElem }: Draft,
    { file, snapshot }: MediaFiles,
    onProgress?: TimProgress,
  ): Promise<Partial<Draft>> {
    if (imageElem) {
      const { size, small } = await shrink(file)
      const thumbnail = small === file ? undefined : await send(small)
      const url = await send(file, onProgress)
      const full = { url, ...size }
      return {
        imageElem: { ...imageElem, imageList: [full, full, thumbnail ? { ...size, url: thumbnail } : full] },
      }
    }
    if (soundElem) return { soundElem: { ...soundElem, url: await send(file, onProgress) } }
    const snapshotUrl = snapshot && (await send(snapshot))
    return { videoElem: { ...videoElem!, snapshotUrl, url: await send(file, onProgress) } }
  }
  return { readFiles, localPaths, upload }
}

export type Media = ReturnType<typeof createMedia>

/** Uploads with a report of how far it is. */
export const uploadTo =
  (address: string, signature: string): Upload =>
  (file, onProgress) =>
    new Promise((resolve, reject) => {
      const fail = (code: number, message: string) => reject(Object.assign(new Error(message), { code }))
      const request = new XMLHttpRequest()
      request.open('POST', address)
      request.setRequestHeader('Authorization', `Bearer ${signature}`)
      request.responseType = 'json'
      request.upload.addEventListener('progress', ({ loaded, total }) =>
        onProgress?.({ progress: Math.floor((loaded / total) * 100) }),
      )
      request.addEventListener('error', () => fail(TimCode.noConnection, '网络连接不可用'))
      request.addEventListener('load', () => {
        const { url } = (request.response ?? {}) as { url?: string }
        if (request.status !== 200 || !url) return fail(TimCode.badMessage, '文件上传失败')
        onProgress?.({ progress: 100 })
        resolve(url)
      })
      request.send(file)
    })
