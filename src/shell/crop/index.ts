import { askOnFullScreen } from '../fullScreen'
import { PlatformRefusal } from '../refusal'
import CropScreen from './CropScreen.vue'
import type { Crop } from './frame'

async function loadImage(file: File) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  await image.decode().catch(() => {
    URL.revokeObjectURL(image.src)
    throw new PlatformRefusal('cropImage:fail no image')
  })
  return image
}

/** Lets the user move and zoom an image behind a frame, and answers what lies in it. */
export async function cropImage(file: File, crop: Crop): Promise<File> {
  const image = await loadImage(file)
  const cut = await askOnFullScreen<Blob>(CropScreen, { image, crop }).finally(() =>
    URL.revokeObjectURL(image.src),
  )
  if (!cut) throw new PlatformRefusal('chooseImage:fail cancel')
  return new File([cut], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: cut.type })
}
