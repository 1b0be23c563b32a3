import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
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

const drawSheet = () =>
  `<svg xmlns="http://www.w3.org/2000/svg">${Object.entries(icons)
    .map(([name, drawing]) => `<path id="icon-${name}" d="${outlineOf(drawing)}"/>`)
    .join('')}</svg>`

/** Makes `virtual:icons`: the address of one file that holds the outlines of all icons, by their names. */
export function iconSheet(): Plugin {
  const file = pathOf('../.cache/icons/icons.svg')
  return {
    name: 'icon-sheet',
    resolveId(id) {
      if (id !== 'virtual:icons') return
      const sheet = drawSheet()
      // Every dev server on this machine watches the file.
      if (!existsSync(file) || readFileSync(file, 'utf8') !== sheet) {
        mkdirSync(pathOf('../.cache/icons'), { recursive: true })
        writeFileSync(`${file}.new`, sheet)
        renameSync(`${file}.new`, file)
      }
      return `${file}?url`
    },
  }
}
