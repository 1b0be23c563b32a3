import { createApp } from 'vue'
import { topPage } from '../navigation'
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

/** Shows the crop screen over the page; null when the user leaves it. */
function askUser(image: HTMLImageElement, crop: Crop) {
  const host = (document.querySelector('.phone') ?? document.body).appendChild(document.createElement('div'))
  // The phone's back key leaves this screen, not the page under it.
  const backHooks = topPage()?.hooks.back
  let leave = () => true
  const answer = new Promise<Blob | null>(resolve => {
    leave = () => {
      resolve(null)
      return true
    }
    backHooks?.add(leave)
    createApp(CropScreen, { image, crop, onDone: resolve }).mount(host)
  })
  return answer.finally(() => {
    backHooks?.delete(leave)
    host.remove()
  })
}

/** Lets the user move and zoom an image behind a frame, and answers what lies in it. */
export async function cropImage(file: File, crop: Crop): Promise<File> {
  const image = await loadImage(file)
  const cut = await askUser(image, crop).finally(() => URL.revokeObjectURL(image.src))
  if (!cut) throw new PlatformRefusal('chooseImage:fail cancel')
  return new File([cut], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: cut.type })
}
