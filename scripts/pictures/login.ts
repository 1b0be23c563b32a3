import { BLUE, icon, INK, ORANGE, picture, RED, type Picture } from './draw.ts'
import { steak } from './scenes.ts'

const HALO = '#e9f0ff'
const CLOUD = '#d6e4fe'
const SEA = '#8fb4fa'
const DEEP = '#0a3cb4'
const TEAL = '#19a998'

const rect = (x: number, y: number, width: number, height: number, fill: string, rx = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}" fill="${fill}"/>`

const poster = (title: string, text: string, scene: string) =>
  picture(
    750,
    900,
    `<g font-family="Noto Sans CJK SC" text-anchor="middle"><text x="375" y="108" fill="#14234d" font-size="54" font-weight="700">${title}</text>
    <text x="375" y="168" fill="#74768d" font-size="28">${text}</text></g>
    <circle cx="375" cy="550" r="300" fill="${HALO}"/>${scene}`,
  )

/** Cards and bubbles that float beside a scene. */
const sheet = (width: number, height: number, radius = 18) =>
  `${rect(0, 7, width, height, '#bcd0f7', radius)}<rect width="${width}" height="${height}" rx="${radius}" fill="#fff" stroke="#cddcfa" stroke-width="3"/>`

const bubble = (x: number, y: number, radius: number, content: string) =>
  `<circle cx="${x}" cy="${y + 6}" r="${radius}" fill="#bcd0f7"/><circle cx="${x}" cy="${y}" r="${radius}" fill="#fff" stroke="#cddcfa" stroke-width="3"/>${content}`

const container = (x: number, y: number, fill: string, isCold = false) =>
  `${rect(x, y, 78, 44, fill, 3)}<path stroke="#000" stroke-opacity=".13" stroke-width="3" d="M${x + 13} ${y + 6}v32m13-32v32m13-32v32m13-32v32m13-32v32"/>
  ${isCold ? rect(x + 24, y + 7, 30, 30, fill, 2) + icon('snowflake-line', fill === '#fff' ? BLUE : '#fff', x + 26, y + 9, 26) : ''}`

const cargo = [
  ['', '', '#fff*', ORANGE, ''],
  ['', BLUE, TEAL, '#fff*', BLUE],
  [ORANGE, '#fff*', BLUE, TEAL, '#fff*'],
  [TEAL, BLUE, ORANGE, '#fff*', TEAL],
]

const ship = `
  <g fill="${CLOUD}"><path d="M230 322a34 34 0 0 1 62-18 26 26 0 0 1 40 22 20 20 0 0 1-2 8H236a20 20 0 0 1-6-12z"/>
    <path d="M520 322a26 26 0 0 1 48-12 22 22 0 0 1 32 20 14 14 0 0 1-3 8h-72a16 16 0 0 1-5-16z"/></g>
  <path fill="none" stroke="#b9cff9" stroke-width="12" d="M120 690V430h170M120 430l60 60M120 520h50"/><path stroke="#b9cff9" stroke-width="5" d="M276 430v56"/>
  <clipPath id="sea"><path d="M60 690h630v170H60z"/></clipPath>
  <circle cx="375" cy="550" r="300" fill="${SEA}" clip-path="url(#sea)"/>
  <path fill="#fff" stroke="#cddcfa" stroke-width="3" d="M598 520h62v150h-62z"/>${rect(586, 506, 86, 22, DEEP, 6)}${[546, 580, 614].map(y => rect(608, y, 42, 14, SEA, 3)).join('')}${rect(618, 460, 22, 46, ORANGE, 3)}
  ${cargo.map((row, level) => row.map((fill, place) => (fill ? container(176 + place * 82, 470 + level * 48, fill.replace('*', ''), fill.endsWith('*')) : '')).join('')).join('')}
  <path fill="${DEEP}" d="M96 662h594l-34 96a20 20 0 0 1-19 14H170a30 30 0 0 1-27-17z"/><path fill="${RED}" d="m131 730 12 25a30 30 0 0 0 27 17h467a20 20 0 0 0 19-14l10-28z"/>
  <path fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" d="M142 690h90"/>
  <path fill="#6d9cf6" d="M100 770q39-22 78 0t78 0 78 0 78 0 78 0 78 0 78 0q-64 82-273 82T100 770z"/>
  ${bubble(150, 300, 62, steak(102, 250, 96))}`

const candles = [
  [0, 84, 46, 1],
  [1, 66, 50, 1],
  [2, 74, 40, 0],
  [3, 50, 48, 1],
  [4, 58, 34, 0],
  [5, 30, 56, 1],
  [6, 10, 50, 1],
] as const

const rows = [
  [RED, 96, 52],
  [TEAL, 74, 44],
  [RED, 110, 60],
] as const

const market = `
  <path fill="${CLOUD}" d="M92 700h566v10H92z"/>
  ${rect(236, 286, 282, 540, INK, 44)}${rect(248, 298, 258, 516, '#fff', 34)}
  <path fill="${BLUE}" d="M248 332a34 34 0 0 1 34-34h190a34 34 0 0 1 34 34v76H248z"/>${rect(340, 308, 74, 14, INK, 7)}
  ${rect(272, 346, 96, 14, '#ffffff', 7)}${rect(272, 372, 150, 12, '#7fa5f5', 6)}
  <path stroke="#e4e9f5" stroke-width="2" d="M272 440h210m-210 46h210m-210 46h210m-210 46h210"/>
  ${candles.map(([place, top, height, isUp]) => `<path stroke="${isUp ? RED : TEAL}" stroke-width="3" d="M${288 + place * 30} ${424 + top}v${height + 26}"/>${rect(279 + place * 30, 436 + top, 18, height, isUp ? RED : TEAL, 3)}`).join('')}
  ${rows.map(([fill, width, pill], place) => `${steak(270, 602 + place * 64, 48)}${rect(330, 612 + place * 64, width * 0.8, 11, '#c6cfe2', 5)}${rect(330, 632 + place * 64, 50, 9, '#e1e6f1', 4)}${rect(484 - pill, 614 + place * 64, pill, 24, fill, 6)}`).join('')}
  <g transform="translate(72 400)">${sheet(196, 104)}
    <path fill="none" stroke="${RED}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round" d="m24 76 36-26 30 16 46-42m-24 0h24v24"/>${rect(150, 62, 28, 12, '#e1e6f1', 6)}</g>
  <g transform="translate(488 520)">${sheet(190, 132)}
    <path fill="${CLOUD}" d="M66 24a42 42 0 1 0 42 42H66z"/><path fill="${BLUE}" d="M74 16a42 42 0 0 1 42 42H74z"/>${rect(130, 36, 44, 11, SEA, 5)}${rect(130, 60, 34, 11, CLOUD, 5)}${rect(130, 84, 40, 11, CLOUD, 5)}</g>
  ${bubble(598, 398, 50, icon('notification-3-fill', ORANGE, 568, 368, 60))}`

const carton = (x: number, y: number, width: number, isCold: boolean) =>
  `${rect(x, y, width, 72, isCold ? '#fff' : '#f4c58b', 5)}${rect(x + width / 2 - 8, y, 16, isCold ? 0 : 26, '#e2a862')}
  ${isCold ? icon('snowflake-line', BLUE, x + width / 2 - 20, y + 16, 40) : rect(x + 10, y + 50, 26, 10, '#e2a862', 3)}`
const shelf = (y: number, boxes: [x: number, width: number, isCold: boolean][]) =>
  `${boxes.map(([x, width, isCold]) => carton(x, y - 72, width, isCold)).join('')}${rect(128, y, 494, 16, DEEP, 4)}`

const stock = `
  <ellipse cx="375" cy="812" rx="300" ry="26" fill="${CLOUD}"/>
  ${[140, 368, 596].map(x => rect(x, 300, 14, 510, BLUE, 4)).join('')}
  ${shelf(426, [
    [166, 92, true],
    [268, 84, false],
    [400, 84, false],
    [494, 92, true],
  ])}
  ${shelf(576, [
    [166, 84, false],
    [262, 92, true],
    [396, 92, true],
    [500, 84, false],
  ])}
  ${shelf(726, [
    [166, 92, true],
    [270, 84, false],
    [398, 84, false],
    [492, 92, true],
  ])}
  <g transform="translate(404 484)">${sheet(250, 330, 24)}
    ${rect(0, 0, 250, 74, BLUE, 24)}${rect(0, 44, 250, 30, BLUE)}${icon('money-cny-circle-fill', '#fff', 20, 15, 44)}${rect(78, 24, 96, 13, '#fff', 6)}${rect(78, 46, 62, 9, '#7fa5f5', 4)}
    ${[44, 70, 56, 96, 82].map((height, place) => rect(26 + place * 42, 210 - height, 28, height, place === 3 ? ORANGE : place % 2 ? BLUE : SEA, 5)).join('')}
    <path stroke="#e1e6f1" stroke-width="3" d="M20 212h210"/>
    ${[236, 266, 296].map((y, place) => `${icon('checkbox-circle-fill', TEAL, 20, y - 7, 24)}${rect(54, y, [92, 70, 84][place]!, 10, '#c6cfe2', 5)}${rect(186, y, 42, 10, '#e1e6f1', 5)}`).join('')}</g>
  ${bubble(122, 636, 58, icon('truck-fill', BLUE, 88, 602, 68))}`

/** The three pictures that the login page shows in turn. */
export const posters: Record<string, Picture> = {
  'icon/login/bg-1': poster('全球冻品 一手货源', '现货期货，报盘求购，直接找对人', ship),
  'icon/login/bg-2': poster('行情早知道 报价更有底', '牛肉行情、资讯和因子，每天更新', market),
  'icon/login/bg-3': poster('生意账目 清清楚楚', '进销存、对账、报表，随手就能办', stock),
}
