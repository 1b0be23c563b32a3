import type { Crop } from './crop/frame'
import { showToast } from './feedback'
import { chooseFiles, type SourceType } from './fileInput'
import { keepTemporary } from './files'
import { loadCode } from './lateCode'

export type { Crop } from './crop/frame'

export interface PickedFile {
  path: string
  /** In bytes. */
  size: number
  name: string
}

export interface PickedImages {
  tempFilePaths: string[]
  tempFiles: PickedFile[]
}

interface ImageRequest {
  source?: SourceType
  count?: number
  crop?: Crop
  /** The file input's filter is only a hint: the user can still pick other types. */
  extensions?: string[]
}

/** Images in the order in which the user chose them, each cut to the size of `crop` when there is one. */
export async function pickImages({
  source,
  count = 9,
  crop,
  extensions,
}: ImageRequest): Promise<PickedImages> {
  const accept = extensions?.map(extension => `.${extension}`).join() ?? 'image/*'
  const chosen = await chooseFiles(accept, source, count > 1)
  if (chosen.length > count) showToast(`最多选择${count}张图片`)
  const tempFiles: PickedFile[] = []
  for (const image of chosen.slice(0, count)) {
    const file = crop ? await (await loadCode(() => import('./crop'))).cropImage(image, crop) : image
    tempFiles.push({ path: keepTemporary(file), size: file.size, name: file.name })
  }
  return { tempFilePaths: tempFiles.map(({ path }) => path), tempFiles }
}
