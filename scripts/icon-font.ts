import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import svg2ttf from 'svg2ttf'
import svgpath from 'svgpath'
import type { Plugin } from 'vite'
import { icons } from './icons.ts'

const require = createRequire(import.meta.url)
const { compress } = require('wawoff2') as { compress: (font: Uint8Array) => Promise<Uint8Array> }
const set = require('@iconify-json/ri/icons.json') as { icons: Record<string, { body: string }> }

const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url))
const FOLDER = pathOf('../.cache/icons/')
const UNITS = 1024
const BASELINE = 896
const FIRST_CODE = 0xe600
/** The drawings leave a margin in their 24 by 24 box that small sizes can't spare. */
const SCALE = (UNITS / 24) * 1.1

function readDrawing(name: string) {
  const own = pathOf(`./icons/${name}.svg`)
  const svg = existsSync(own) ? readFileSync(own, 'utf8') : set.icons[name]?.body
  if (!svg) throw new Error(`There is no drawing "${name}" for the icon font`)
  return [...svg.matchAll(/\sd="([^"]+)"/g)].map(match => match[1]).join('')
}

function drawGlyph(drawing: string, code: number) {
  const outline = svgpath(readDrawing(drawing))
    .translate(-12, -12)
    .scale(SCALE, -SCALE)
    .translate(UNITS / 2, BASELINE - UNITS / 2)
    .rel()
    .round(0)
  return `<glyph unicode="&#${code};" horiz-adv-x="${UNITS}" d="${outline}"/>`
}

/** Classes with the same drawing share one glyph. */
export function drawFont() {
  const drawings = [...new Set(Object.values(icons))]
  const codeOf = (drawing: string) => FIRST_CODE + drawings.indexOf(drawing)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="iconfont" horiz-adv-x="${UNITS}">
    <font-face font-family="iconfont" units-per-em="${UNITS}" ascent="${BASELINE}" descent="${BASELINE - UNITS}"/>
    ${drawings.map(drawing => drawGlyph(drawing, codeOf(drawing))).join('')}</font></defs></svg>`
  const classes = Object.entries(icons).map(
    ([name, drawing]) => `.icon-${name}:before{content:"\\${codeOf(drawing).toString(16)}"}`,
  )
  return { font: svg2ttf(svg, { ts: 0 }).buffer, classes: classes.join('\n') }
}

const FONT_STYLES = `@font-face {
  font-family: iconfont;
  src: url('./iconfont.woff2') format('woff2');
  font-display: block;
}
.iconfont {
  font-family: iconfont, var(--font);
  font-size: 16px;
  font-style: normal;
  font-synthesis: none;
  -webkit-font-smoothing: antialiased;
}
`

/** Leaves an unchanged file alone: every dev server on this machine watches it. */
function keep(name: string, content: Uint8Array) {
  const file = FOLDER + name
  if (existsSync(file) && readFileSync(file).equals(content)) return
  writeFileSync(`${file}.new`, content)
  renameSync(`${file}.new`, file)
}

/** Makes `virtual:icons.css`: the icon font with its classes, drawn anew from the table at each start. */
export function iconFont(): Plugin {
  let made: Promise<void> | undefined
  const make = async () => {
    const { font, classes } = drawFont()
    mkdirSync(FOLDER, { recursive: true })
    keep('iconfont.woff2', await compress(font))
    keep('icons.css', Buffer.from(FONT_STYLES + classes))
  }
  return {
    name: 'icon-font',
    async resolveId(id) {
      if (id !== 'virtual:icons.css') return
      await (made ??= make())
      return `${FOLDER}icons.css`
    },
  }
}
