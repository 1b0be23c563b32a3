import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { basename, dirname, join } from 'node:path'
import type { Plugin } from 'vite'

const FILE = 'licences.txt'
const require = createRequire(import.meta.url)

/** The icons reach the app in a file that the build draws, so the bundler does not know of their package. */
function describeGlyphs() {
  const info = require.resolve('@iconify-json/ri/info.json')
  const { name, author, license } = JSON.parse(readFileSync(info, 'utf8'))
  return `\n## ${name} (${license.spdx})\n\nIcons, by ${author.name}. ${license.title}: ${license.url}\n`
}

/** The service worker is a build of its own. */
function describeWorker() {
  const folder = dirname(require.resolve('workbox-precaching/package.json'))
  return `\n## workbox (MIT)\n\n${readFileSync(join(folder, 'LICENSE'), 'utf8')}`
}

/** What a package wants to be passed on beside its licence. */
function describeNotices(modules: Iterable<string>) {
  const packages = new Set(
    [...modules].flatMap(id => /^.*\/node_modules\/(@[^/]+\/)?[^/]+/.exec(id)?.[0] ?? []),
  )
  return [...packages]
    .filter(folder => existsSync(join(folder, 'NOTICE')))
    .map(folder => `\n## Notice of ${basename(folder)}\n\n${readFileSync(join(folder, 'NOTICE'), 'utf8')}\n`)
    .join('')
}

/** The built app carries the licences of all that it contains, in one file beside `index.html`. */
export const licences = (): Plugin => ({
  name: 'licences',
  apply: 'build',
  config: () => ({ build: { license: { fileName: FILE } } }),
  async writeBundle({ dir = 'dist' }) {
    await this.fs.appendFile(
      join(dir, FILE),
      describeGlyphs() + describeWorker() + describeNotices(this.getModuleIds()),
    )
  },
})
