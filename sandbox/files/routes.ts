import type { Context } from 'hono'
import { ok, originOf, refuse } from '../http.ts'
import type { Area } from '../sandbox.ts'
import type { State } from '../state.ts'
import { phoneAnswers } from './phone.ts'
import { readRange } from './range.ts'

const MOST_MB = 200

/** Browsers name no type for these. */
const byEnding: Record<string, string> = { dxf: 'image/vnd.dxf', heic: 'image/heic', m4a: 'audio/mp4' }

function readType(file: File) {
  const ending = /\.(\w{1,5})$/.exec(file.name)?.[1]?.toLowerCase() ?? ''
  const type = file.type.split(';')[0] || byEnding[ending] || ''
  // SVG can carry scripts.
  const isMedia = /^(image|video|audio)\/[\w.+-]+$/.test(type) && type !== 'image/svg+xml'
  return isMedia ? { type, ending: ending || type.replace(/^.*\//, '') } : undefined
}

const FOR_A_YEAR = 'max-age=31536000, immutable'

/** The whole file, or the part that a player asks for. */
export function answerFile(
  c: Context,
  file: { type: string; bytes: Uint8Array<ArrayBuffer> },
  caching = FOR_A_YEAR,
) {
  const size = file.bytes.length
  const range = readRange(c.req.header('Range'), size)
  const headers = {
    'Content-Type': file.type,
    'Accept-Ranges': 'bytes',
    'Cache-Control': caching,
    'X-Content-Type-Options': 'nosniff',
  }
  if (range === 'outside') return c.body(null, 416, { 'Content-Range': `bytes */${size}` })
  if (!range) return c.body(file.bytes, 200, headers)
  const { start, end } = range
  return c.body(file.bytes.slice(start, end + 1), 206, {
    ...headers,
    'Content-Range': `bytes ${start}-${end}/${size}`,
  })
}

/** Identity papers and licences must not stay on the phone after a logout. */
const isPaper = ({ uac }: State, name: string) =>
  uac.companies.some(({ certification }) => JSON.stringify(certification ?? '').includes(name))

export const files: Area = ({ gateway, state }) => {
  gateway.post('/oss/minio/upload', async c => {
    const { file } = await c.req.parseBody().catch(() => ({ file: undefined }))
    if (!(file instanceof File) || !file.size) return refuse(c, '请选择文件')
    if (file.size > MOST_MB * 1024 * 1024) return refuse(c, `文件不能超过${MOST_MB}M`)
    const media = readType(file)
    if (!media) return refuse(c, '只能上传图片、视频和录音')
    const bytes = new Uint8Array(await file.arrayBuffer())
    const path = state.files.keep({ type: media.type, bytes }, media.ending)
    return ok(c, { url: originOf(c) + path, name: file.name, fileSize: file.size })
  })

  gateway.get('/oss/files/:name', c => {
    const name = c.req.param('name')
    const file = state.files.find(name)
    return file
      ? answerFile(c, file, isPaper(state, name) ? 'no-store' : undefined)
      : c.text('没有这个文件', 404)
  })

  gateway.get('/oss/phone', c => c.json(phoneAnswers))
}
