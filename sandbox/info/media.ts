/** The pictures and the video of the news. Each is made when it is first asked for. */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { answerFile } from '../files/routes.ts'
import type { Gateway } from '../http.ts'
import { drawScene } from './sample/covers.ts'
import { newsItems, type NewsItem } from './sample/news.ts'
import { drawReport } from './sample/reportPages.ts'

const FOLDER = '/oss/files/news'
export const VIDEO_URL = `${FOLDER}/voyage.mp4`
/**
 * An item without a scene has an empty address. The cover route compares against the same
 * function, so links and route cannot drift apart.
 */
export const coverUrlOf = ({ id, scene }: NewsItem) => (scene ? `${FOLDER}/${id}.jpg` : '')

/**
 * Keyed by the drawing's full text. It holds promises, not finished buffers, so requests that
 * arrive during a rendering share it.
 */
const rendered = new Map<string, Promise<Buffer>>()

function render(drawing: string, format: 'jpeg' | 'png') {
  if (!rendered.has(drawing)) rendered.set(drawing, sharp(Buffer.from(drawing)).toFormat(format).toBuffer())
  return rendered.get(drawing)!
}

/** A PNG in base64 for each page. */
export const renderReport = (item: NewsItem, publishTime: number) =>
  Promise.all(drawReport(item, publishTime).map(async page => (await render(page, 'png')).toString('base64')))

export function serveMedia(gateway: Gateway) {
  // Registered ahead of the :name route, whose pattern fits this path too.
  gateway.get(VIDEO_URL, c => {
    const bytes = new Uint8Array(readFileSync(join(import.meta.dirname, 'sample/voyage.mp4')))
    return answerFile(c, { type: 'video/mp4', bytes })
  })
  gateway.get(`${FOLDER}/:name`, async c => {
    // Finds the item by its whole address, so a name that no cover has ends in a 404.
    const item = newsItems.find(item => coverUrlOf(item) === c.req.path)
    if (!item?.scene) return c.notFound()
    const bytes = new Uint8Array(await render(drawScene(item.scene, item.id), 'jpeg'))
    return answerFile(c, { type: 'image/jpeg', bytes })
  })
}
