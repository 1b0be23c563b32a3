/** A picture or video of a post: chosen on this phone, or, with an `id`, kept by the gateway already. */
export interface MediaItem {
  id?: string | number
  /** 1 image, 3 video. */
  fileType: number
  url: string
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
