/** Newer builds of the app, without building them. */
import { cpSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { writePolicy } from '../../scripts/securityPolicy.ts'
import { builtApp } from '../build.ts'

/** Replaces what a folder serves by the built app under another name: as if each of its files had changed. */
export function deploy(folder: string, build: string) {
  rmSync(folder, { recursive: true, force: true })
  cpSync(builtApp, folder, { recursive: true })
  const assets = readdirSync(join(folder, 'assets'))
  const rename = (text: string) =>
    assets.reduce((all, name) => all.replaceAll(name, name.replace(/\.\w+$/, `${build}$&`)), text)
  for (const name of assets) renameSync(join(folder, 'assets', name), join(folder, 'assets', rename(name)))
  const texts = readdirSync(join(folder, 'assets')).filter(name => /\.(js|css)$/.test(name))
  for (const file of ['index.html', 'sw.js', ...texts.map(name => `assets/${name}`)]) {
    const text = rename(readFileSync(join(folder, file), 'utf8'))
    const changed = text
      .replace(/"\w+"(?=,"url":"index.html")/, `"${build}"`)
      // One of the page's scripts names files, so its hash is another, too.
      .replace(/(?<=Security-Policy" content=")[^"]*/, () => writePolicy(text, {}))
    writeFileSync(join(folder, file), changed)
  }
}

/** The build that a page runs. */
export const buildOf = (page: Page) =>
  page.evaluate(
    () => /(\w)\.js$/.exec(document.querySelector<HTMLScriptElement>('script[type=module]')!.src)![1],
  )
