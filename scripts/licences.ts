import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import type { Plugin } from 'vite'

const FILE = 'licences.txt'

/** The glyphs reach the app as a font that the build draws, so the bundler does not know of their package. */
function describeGlyphs() {
  const info = createRequire(import.meta.url).resolve('@iconify-json/ri/info.json')
  const { name, author, license } = JSON.parse(readFileSync(info, 'utf8'))
  return `\n## ${name} (${license.spdx})\n\nGlyphs of the icon font, by ${author.name}. ${license.title}: ${license.url}\n`
}

/** The built app carries the licences of all that it contains, in one file beside `index.html`. */
export const licences = (): Plugin => ({
  name: 'licences',
  apply: 'build',
  config: () => ({ build: { license: { fileName: FILE } } }),
  async writeBundle({ dir = 'dist' }) {
    await this.fs.appendFile(join(dir, FILE), describeGlyphs())
  },
})
