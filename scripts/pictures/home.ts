import { readFileSync } from 'node:fs'
import type { Picture } from './draw.ts'

const logo = readFileSync(new URL('../../public/static/logo.svg', import.meta.url), 'utf8')

/** The logo to its very edge: a home screen rounds the corners itself. */
const homeIcon = (pixels: number): Picture => ({
  width: pixels / 1.5,
  height: pixels / 1.5,
  svg: logo.replace(' rx="24"', '').replace('<svg', `<svg width="${pixels}" height="${pixels}"`),
})

/** What an iPhone and other phones put on their home screens. */
export const homeIcons: Record<string, Picture> = {
  'home/180': homeIcon(180),
  'home/192': homeIcon(192),
  'home/512': homeIcon(512),
}
