/** Screenshots side by side, each under its route. */
import { mkdir } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import sharp from 'sharp'

export interface Shot {
  path: string
  picture: Buffer
}

const FOLDER = '.cache/contact-sheets'
const [COLUMNS, ROWS, GAP, CAPTION] = [6, 2, 10, 24]

/** A chart is photographed when it has finished drawing itself. */
export async function photograph(page: Page) {
  let picture = await page.screenshot()
  if (!(await page.locator('.page--top canvas').count())) return picture
  for (let tries = 0; tries < 30; tries++) {
    const before = picture
    picture = await page.screenshot()
    if (picture.equals(before)) break
  }
  return picture
}

const captionOf = (path: string, width: number) =>
  Buffer.from(
    `<svg width="${width}" height="${CAPTION}"><text y="18" font-size="15" font-family="sans-serif" fill="#fff">${path.replace('/pages/', '').slice(-40)}</text></svg>`,
  )

export async function writeContactSheets(
  name: string,
  shots: Shot[],
  screen: { width: number; height: number },
) {
  await mkdir(FOLDER, { recursive: true })
  const [width, height] = [screen.width + GAP, screen.height + CAPTION]
  const perSheet = COLUMNS * ROWS
  for (let sheet = 0; sheet * perSheet < shots.length; sheet++) {
    const layers = shots
      .slice(sheet * perSheet, (sheet + 1) * perSheet)
      .flatMap(({ path, picture }, place) => {
        const [left, top] = [(place % COLUMNS) * width, Math.floor(place / COLUMNS) * height]
        return [
          { input: captionOf(path, screen.width), left, top },
          { input: picture, left, top: top + CAPTION },
        ]
      })
    await sharp({
      create: { width: COLUMNS * width, height: ROWS * height, channels: 3, background: '#333' },
    })
      .composite(layers)
      .toFile(`${FOLDER}/${name}-${sheet + 1}.png`)
  }
}
