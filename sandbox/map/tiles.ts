/** Map tiles of a town that does not exist: blocks, parks, streets and a river, the same on every tile that shows them. */
import { HOME } from './geometry.ts'

const TILE = 256
/** Lengths are the pixels of this zoom level, counted from the sandbox's own position. */
const ZOOM = 16
const WORLD = TILE * 2 ** ZOOM
const HOME_X = ((HOME.longitude + 180) / 360) * WORLD
const HOME_Y = (0.5 - Math.asinh(Math.tan((HOME.latitude * Math.PI) / 180)) / (2 * Math.PI)) * WORLD

const STREETS = ['世纪大道', '港城路', '冷链路', '银海路', '通商路', '临江路', '丰收路']
const BLOCK_COLORS = ['#cfe8c9', '#f3ecdf', '#ebedf0', '#ebedf0', '#f1f2f4', '#e6e9ef', '#f1f2f4']

const modulo = (value: number, by: number) => ((value % by) + by) % by
/** Between 0 and 1, and always the same for the same numbers. */
const chance = (one: number, other: number) => modulo(Math.sin(one * 127.1 + other * 311.7) * 43758.5453, 1)
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, step) => from + step)

export function drawTile(zoom: number, column: number, row: number) {
  const scale = 2 ** (ZOOM - zoom)
  const size = TILE * scale
  const [left, top] = [column * size - HOME_X, row * size - HOME_Y]
  // From far away only the larger streets show.
  const block = 96 * Math.max(1, scale / 2)
  const pen = block / 96
  const streetAt = (index: number) => (index + chance(index, 1) * 0.4 + 0.1) * block
  const around = (start: number) =>
    range(Math.floor(start / block) - 2, Math.ceil((start + size) / block) + 1)
  const [columns, rows] = [around(left), around(top)]

  const blocks = columns.flatMap(x =>
    rows.map(y => {
      const color = BLOCK_COLORS[Math.floor(chance(x, y) * BLOCK_COLORS.length)]
      return `<path fill="${color}" d="M${streetAt(x)} ${streetAt(y)}H${streetAt(x + 1)}V${streetAt(y + 1)}H${streetAt(x)}z"/>`
    }),
  )

  const streets = (isMain: boolean) =>
    [
      ...columns.filter(x => (modulo(x, 4) === 1) === isMain).map(x => `M${streetAt(x)} ${top}v${size}`),
      ...rows.filter(y => (modulo(y, 4) === 0) === isMain).map(y => `M${left} ${streetAt(y)}h${size}`),
    ].join('')
  const stroke = (path: string, color: string, width: number) =>
    `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linejoin="round"/>`

  const river = range(-8, 40)
    .map(step => top + (step * size) / 32)
    .map((y, step) => `${step ? 'L' : 'M'}${Math.sin(y / 260 + 1) * 70 - 270} ${y}`)
    .join('')

  const names = rows
    .filter(y => modulo(y, 2) === 0)
    .flatMap(y =>
      columns
        .filter(x => modulo(x + y / 2, 4) === 0)
        .map(
          x =>
            `<text x="${streetAt(x) + 14 * pen}" y="${streetAt(y) + 3.5 * pen}">${STREETS[modulo(y / 2, STREETS.length)]}</text>`,
        ),
    )

  return `<svg xmlns="http://www.w3.org/2000/svg" width="${TILE}" height="${TILE}" viewBox="${left} ${top} ${size} ${size}">
    ${blocks.join('')}
    ${stroke(streets(false), '#dcdfe4', 9 * pen)}${stroke(streets(false), '#fff', 7 * pen)}
    ${stroke(river, '#aacdf2', 80)}
    ${stroke(streets(true), '#ecd08a', 14 * pen)}${stroke(streets(true), '#fdeebb', 12 * pen)}
    <g font-family="sans-serif" font-size="${10 * pen}" fill="#7d828c">${scale <= 1 ? names.join('') : ''}</g>
  </svg>`
}
