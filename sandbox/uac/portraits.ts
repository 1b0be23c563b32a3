import sharp from 'sharp'
import type { Gateway } from '../http.ts'
import { companyPictureOf, portraitOf } from '../portraits.ts'
import type { State } from '../state.ts'

const CACHED = { 'Cache-Control': 'max-age=3600' }

/** Rasterised like real avatars: a phone decodes bitmaps off the main thread, but not SVG. */
const photographs = new Map<string, Promise<Uint8Array<ArrayBuffer>>>()

function photograph(userId: string, drawing: string) {
  const photo =
    photographs.get(userId) ??
    sharp(Buffer.from(drawing), { density: 72 * 4 })
      .resize(240)
      .jpeg({ quality: 85 })
      .toBuffer()
      .then(bytes => new Uint8Array(bytes))
  photographs.set(userId, photo)
  return photo
}

/** Serves the sample pictures, and gives each sample account his own. */
export function servePortraits(gateway: Gateway, { im }: State) {
  gateway.get('/oss/portraits/users/:id', async c => {
    const id = c.req.param('id')
    const drawing = portraitOf(id)
    if (!drawing) return c.notFound()
    return c.body(await photograph(id, drawing), 200, { 'Content-Type': 'image/jpeg', ...CACHED })
  })
  gateway.get('/oss/portraits/companies/:id', c => {
    const drawing = companyPictureOf(c.req.param('id'))
    return drawing ? c.body(drawing, 200, { 'Content-Type': 'image/svg+xml', ...CACHED }) : c.notFound()
  })
  for (const [userId, { profile }] of im.accounts)
    if (!profile.userAvatar && portraitOf(userId)) profile.userAvatar = `/oss/portraits/users/${userId}`
}
