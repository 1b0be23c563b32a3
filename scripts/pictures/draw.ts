/** What the app's pictures are drawn with: one set of colours, and the set that the icons come from, too. */
import { createRequire } from 'node:module'

const require = createRequire(import.meta.url)
const set = require('@iconify-json/ri/icons.json') as { icons: Record<string, { body: string }> }

export const BLUE = '#004de5'
export const GREEN = '#18a058'
export const RED = '#f0443c'
export const ORANGE = '#ff8a1f'
export const GREY = '#74768d'
export const INK = '#33384a'

export interface Picture {
  /** Size in rpx on the screen where it is drawn largest. */
  width: number
  height: number
  svg: string
}

export const picture = (
  width: number,
  height: number,
  content: string,
  box = `0 0 ${width} ${height}`,
): Picture => ({
  width,
  height,
  svg: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}" width="${width}" height="${height}">${content}</svg>`,
})

/** An icon of the set, with its box at a place of the drawing. */
export function icon(name: string, color: string, x = 0, y = 0, size = 24) {
  const drawing = set.icons[name]
  if (!drawing) throw new Error(`The icon set has no "${name}"`)
  return `<g transform="translate(${x} ${y}) scale(${size / 24})" color="${color}">${drawing.body}</g>`
}

/** An icon alone, with little of the margin that the set leaves around it. */
export const glyph = (size: number, name: string, color = INK) =>
  picture(size, size, icon(name, color), '1 1 22 22')

const gradient = (from: string, to: string) =>
  `<linearGradient id="g" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

/** A white icon on a coloured tile with round corners. */
export const tile = (size: number, name: string, from: string, to = from) =>
  picture(
    size,
    size,
    `${gradient(from, to)}<rect width="40" height="40" rx="11" fill="url(#g)"/>${icon(name, '#fff', 8, 8)}`,
    '0 0 40 40',
  )

/** An icon on a round button. */
export const disc = (size: number, name: string, fill: string, color = '#fff', turn = 0) =>
  picture(
    size,
    size,
    `<circle cx="24" cy="24" r="24" fill="${fill}"/><g transform="rotate(${turn} 24 24)">${icon(name, color, 12, 12)}</g>`,
    '0 0 48 48',
  )
