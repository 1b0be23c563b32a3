import { keepTemporary, readFile } from './files'
import { isHuge, measurePicture } from './pictureSize'

/** Text on a photographed document can still be read. */
const LONGEST_SIDE = 2400
const QUALITY = 0.85
/** A smaller file gains little, and would lose sharpness. */
const SMALL_BYTES = 600_000
/** Others may hold drawings, transparency or motion. */
const PHOTO = /^image\/(jpeg|hei[cf])$/

async function draw(file: File) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    if (isHuge(await measurePicture(image.src))) return null
    await image.decode()
    const scale = Math.min(1, LONGEST_SIDE / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
    return await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', QUALITY))
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

/** The path of the same photo in the size of a screen; its own when it is no large photo, or can't be drawn. */
async function shrink(path: string) {
  const file = await readFile(path)
  if (!PHOTO.test(file.type) || file.size < SMALL_BYTES) return path
  const drawn = await draw(file).catch(() => null)
  if (!drawn || drawn.size >= file.size) return path
  return keepTemporary(new File([drawn], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: drawn.type }))
}

/** Makes large photos smaller before they are uploaded: one after the other, as each fills a phone's memory. */
export async function shrinkPhotos<Chosen extends { path: string }>(files: readonly Chosen[]) {
  const smaller: Chosen[] = []
  for (const file of files) smaller.push({ ...file, path: await shrink(file.path) })
  return smaller
}
