import { keepTemporary, readFile } from './files'
import { countTransfer } from './network'
import { PlatformRefusal } from './refusal'

/** From 0 to 100. */
type Progress = (percent: number) => void

function report(on: XMLHttpRequestEventTarget, progress: Progress | undefined) {
  on.addEventListener('progress', event => {
    const { lengthComputable, loaded, total } = event as ProgressEvent
    if (lengthComputable && total) progress?.(Math.round((loaded / total) * 100))
  })
}

/** Stall timeout: it restarts with every byte, so a slow transfer is not cut off. */
const SILENCE_MS = 60_000

/** Resolves with every answer, whatever its status. */
function send(request: XMLHttpRequest, body?: FormData) {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    clearTimeout(timer)
    timer = setTimeout(() => request.abort(), SILENCE_MS)
  }
  for (const way of [request, request.upload]) way.addEventListener('progress', wait)
  const answer = new Promise<XMLHttpRequest>((resolve, reject) => {
    const fail = () => reject(new PlatformRefusal('request:fail no connection'))
    request.addEventListener('load', () => resolve(request))
    request.addEventListener('error', fail)
    request.addEventListener('abort', fail)
    request.send(body)
    wait()
  })
  return countTransfer(answer).finally(() => clearTimeout(timer))
}

/** A multipart upload of one file; `data` is the body of the answer. */
export async function uploadFile(url: string, filePath: string, name = 'file', onProgress?: Progress) {
  const body = new FormData()
  body.append(name, await readFile(filePath))
  const request = new XMLHttpRequest()
  request.open('POST', url)
  report(request.upload, onProgress)
  const { status, responseText } = await send(request, body)
  return { statusCode: status, data: responseText }
}

export async function downloadFile(url: string, onProgress?: Progress) {
  const request = new XMLHttpRequest()
  request.open('GET', url)
  request.responseType = 'blob'
  report(request, onProgress)
  const { status, response } = await send(request)
  const blob = response as Blob
  const name = new URL(url, location.href).pathname.split('/').pop() ?? ''
  return { statusCode: status, tempFilePath: keepTemporary(new File([blob], name, { type: blob.type })) }
}

const PICTURE = /\.(jpe?g|png|gif|bmp|webp|heic|dxf)$/i

/** Its sender has named the file: nothing that a phone would run may come as a picture. */
function nameInAlbum({ name, type }: File) {
  if (PICTURE.test(name)) return name
  const ending = type.replace('image/', '.')
  if (!PICTURE.test(ending)) throw new PlatformRefusal('saveImageToPhotosAlbum:fail no picture')
  return `${name || 'picture'}${ending}`
}

/** In a browser, saving to the album is a download. */
export async function saveToAlbum(path: string) {
  const name = nameInAlbum(await readFile(path))
  const link = document.createElement('a')
  link.href = path
  link.download = name
  link.click()
}
