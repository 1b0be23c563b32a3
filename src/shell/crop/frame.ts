/** Where an image lies behind the frame that cuts it. Lengths are in CSS pixels, offsets from the frame's corner. */

export interface Crop {
  /** Of the result, in pixels. */
  width: number
  height: number
  /** Up to 100. */
  quality?: number
}

export interface Size {
  width: number
  height: number
}

export interface View {
  x: number
  y: number
  scale: number
}

const MOST_ZOOM = 5

const between = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** The image always covers the frame. */
export function hold({ x, y, scale }: View, image: Size, frame: Size): View {
  const least = Math.max(frame.width / image.width, frame.height / image.height)
  const held = between(scale, least, least * MOST_ZOOM)
  return {
    scale: held,
    x: between(x, frame.width - image.width * held, 0),
    y: between(y, frame.height - image.height * held, 0),
  }
}

/** The whole image, as far as the frame shows it, from its middle. */
export function startView(image: Size, frame: Size) {
  const { scale } = hold({ x: 0, y: 0, scale: 0 }, image, frame)
  const middle = {
    scale,
    x: (frame.width - image.width * scale) / 2,
    y: (frame.height - image.height * scale) / 2,
  }
  return hold(middle, image, frame)
}

/** What lies under the point stays there. */
export function zoom(view: View, factor: number, point: { x: number; y: number }, image: Size, frame: Size) {
  const { scale } = hold({ ...view, scale: view.scale * factor }, image, frame)
  const ratio = scale / view.scale
  const zoomed = {
    scale,
    x: point.x - (point.x - view.x) * ratio,
    y: point.y - (point.y - view.y) * ratio,
  }
  return hold(zoomed, image, frame)
}
