/** A picture or video of a post: chosen on this phone, or, with an `id`, kept by the gateway already. */
export interface MediaItem {
  id?: string | number
  /** 1 image, 3 video. */
  fileType: number
  url: string
  /** Of a chosen file that has been uploaded: its address. Another try leaves it out. */
  uploadedUrl?: string
  /** Of a chosen file, in bytes. */
  size?: number
  /** Of a chosen video, in seconds. */
  duration?: number
}

/** What a post is saved with. */
export interface MediaFile {
  fileSize?: number
  fileType: number
  name?: string
  url: string
}

export const IMAGE = 1
export const VIDEO = 3
export const MOST_IMAGES = 9

/** A post's `isVideo`, by its first file: 0 pictures, 1 a video, 2 anything else; null without one. */
export function videoFlagOf([first]: { fileType?: number }[]) {
  if (!first?.fileType) return null
  return first.fileType === IMAGE ? 0 : first.fileType === VIDEO ? 1 : 2
}
