/** The rules of uploads: what is accepted, and the addresses of the result. */

export const IMAGE_EXTENSIONS = ['jpg', 'jpeg', 'png', 'bmp', 'dxf', 'gif']

export const isAcceptedImage = (path: string) =>
  IMAGE_EXTENSIONS.includes(/\.(\w+)$/.exec(path)?.[1]?.toLowerCase() ?? '')

const MOST_BYTES = 5 * 1024 * 1024
export const isTooLarge = (bytes: number) => bytes > MOST_BYTES

/** The same file at the host that delivers videos. */
export const atHost = (url: string, root: string) => url.replace(/^https?:\/\/[^/?#]+/, () => root)

/** The cover that the file service keeps beside an uploaded video. */
export const mp4ToJpg = (url: string) => url.replace('mp4', 'jpg')
