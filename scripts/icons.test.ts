import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { icons } from './icons'

/** Where a source names a glyph: in a text of its own, which no other class is. */
const GLYPH = /(?<!class=)["'`]icon-([\w-]+)(?=["'`])/g

it('draws every glyph that a screen names', () => {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file =>
    /\.(vue|ts)$/.test(file),
  )
  const unknown = sources.flatMap(file =>
    [...readFileSync(`src/${file}`, 'utf8').matchAll(GLYPH)]
      .filter(([, name]) => !Object.hasOwn(icons, name!))
      .map(([, name]) => `icon-${name} in ${file}`),
  )
  expect(unknown).toEqual([])
})
