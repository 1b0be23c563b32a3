/** Brings the files of messages to the service: loaded with the first one that the user sends. */
import { keepTemporary } from '@/shell/files'
import { isHuge, measurePicture } from '@/shell/pictureSize'
import { PlatformRefusal } from '@/shell/refusal'
import { uploadFile } from '@/shell/transfer'
import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import type { MediaFiles } from '../ownFiles'
import type { Outgoing } from '../protocol'
import { TimCode, type TimProgress } from '../types'

const THUMBNAIL_PX = 480

/** Brings a file to the service and answers its address. */
export type Upload = (path: string, onProgress?: TimProgress) => Promise<string>

/** A picture small enough for a row of the chat, with the size of the full one; none when it can't be drawn. */
async function shrink(file: File, path: string) {
  const size = await measurePicture(path).catch(() => ({}))
  const picture = isHuge(size) ? undefined : await createImageBitmap(file).catch(() => undefined)
  if (!picture) return { size }
  const { width, height } = picture
  const scale = THUMBNAIL_PX / Math.max(width, height)
  if (scale >= 1) return { size: { width, height } }
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const small = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.8))
  return { size: { width, height }, small: small && new File([small], 'small.jpg', { type: small.type }) }
}

async function uploadImage(file: File, send: Upload, onProgress?: TimProgress) {
  const path = keepTemporary(file)
  const { size, small } = await shrink(file, path)
  const thumbnail = small && { ...size, url: await send(keepTemporary(small)) }
  const full = { ...size, url: await send(path, onProgress) }
  return [full, full, thumbnail ?? full]
}

/** The elements of the message with the addresses that its readers need. */
export async function uploadFiles(
  { imageElem, soundElem, videoElem }: Outgoing,
  { file, snapshot }: MediaFiles,
  send: Upload,
  onProgress?: TimProgress,
): Promise<Partial<Outgoing>> {
  if (imageElem) return { imageElem: { ...imageElem, imageList: await uploadImage(file, send, onProgress) } }
  const snapshotUrl = snapshot && (await send(keepTemporary(snapshot)))
  const url = await send(keepTemporary(file), onProgress)
  if (soundElem) return { soundElem: { ...soundElem, url } }
  return { videoElem: { ...videoElem!, snapshotUrl, url } }
}

function readAnswer(text: string) {
  try {
    return JSON.parse(text) as ApiEnvelope<{ url: string }>
  } catch {
    // The login page of a Wi-Fi: behind it there is no connection yet.
    throw Object.assign(new Error('网络连接不可用'), { code: TimCode.noConnection })
  }
}

export const uploadTo =
  (address: string): Upload =>
  async (path, onProgress) => {
    const { statusCode, data } = await uploadFile(address, path, 'file', progress =>
      onProgress?.({ progress }),
    ).catch((error: PlatformRefusal) => {
      throw Object.assign(error, { code: TimCode.noConnection })
    })
    const answer = statusCode === 200 ? readAnswer(data) : undefined
    if (!isAccepted(answer)) throw new Error(answer?.message ?? '文件上传失败')
    return answer.result.url
  }
