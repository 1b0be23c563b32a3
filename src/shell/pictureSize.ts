/** Decoding a larger picture stops a phone for seconds, or takes all of its memory. */
const MOST_PIXELS = 120_000_000

export interface PictureSize {
  width: number
  height: number
}

export const isHuge = ({ width = 0, height = 0 }: Partial<PictureSize>, most = MOST_PIXELS) =>
  width * height > most

/** The browser reads a picture's size before it decodes it. Rejects for what is no picture. */
export function measurePicture(address: string) {
  return new Promise<PictureSize>((resolve, reject) => {
    const picture = new Image()
    picture.addEventListener('load', () =>
      resolve({ width: picture.naturalWidth, height: picture.naturalHeight }),
    )
    picture.addEventListener('error', reject)
    picture.src = address
  })
}
