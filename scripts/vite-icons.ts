import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { icons } from './icons.ts'

const set = createRequire(import.meta.url)('@iconify-json/ri/icons.json') as {
  icons: Record<string, { body: string }>
}
const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url))

function outlineOf(drawing: string) {
  const own = pathOf(`./icons/${drawing}.svg`)
  const svg = existsSync(own) ? readFileSync(own, 'utf8') : set.icons[drawing]?.body
  if (!svg) throw new Error(`There is no drawing "${drawing}"`)
  return [...svg.matchAll(/\sd="([^"]+)"/g)].map(match => match[1]).join('')
}

const outlines = () =>
  Object.fromEntries(Object.entries(icons).map(([name, drawing]) => [`icon-${name}`, outlineOf(drawing)]))

export const ICONS = '\0virtual:icons'

/** Makes `virtual:icons`: the outlines of all icons, by their names. */
export const iconOutlines = (): Plugin => ({
  name: 'icon-outlines',
  resolveId: id => (`\0${id}` === ICONS ? ICONS : undefined),
  load: id => (id === ICONS ? `export default ${JSON.stringify(outlines())}` : undefined),
})
