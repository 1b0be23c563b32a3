/** Draws the pictures under `public/static` anew: `npx tsx scripts/pictures.ts [part of a path]`. */
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { homeIcons } from './pictures/home.ts'
import { icons } from './pictures/icons.ts'
import { posters } from './pictures/login.ts'
import { scenes } from './pictures/scenes.ts'
import { drawSpinner } from './pictures/spinner.ts'

const FOLDER = fileURLToPath(new URL('../public/static/', import.meta.url))
/** Pixels for one rpx: sharp on a phone that draws three pixels for one. */
const DENSITY = 1.5

const wanted = process.argv[2] ?? ''
const pictures = Object.entries({ ...homeIcons, ...icons, ...scenes, ...posters }).filter(([path]) =>
  path.includes(wanted),
)

for (const [path, { svg, width, height }] of pictures) {
  const file = FOLDER + (path.includes('.') ? path : `${path}.png`)
  mkdirSync(dirname(file), { recursive: true })
  const drawing = sharp(Buffer.from(svg), { density: 72 * 4 }).resize(
    Math.round(width * DENSITY),
    Math.round(height * DENSITY),
  )
  if (file.endsWith('.png')) drawing.png({ palette: true, effort: 10, compressionLevel: 9 })
  else drawing.flatten({ background: '#fff' }).jpeg({ quality: 80, mozjpeg: true })
  await drawing.toFile(file)
}
await drawSpinner().toFile(`${FOLDER}icon/chat/loading.gif`)
console.log(`${pictures.length} pictures`)
