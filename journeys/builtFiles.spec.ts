import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from '@playwright/test'
import postcss from 'postcss'
import { builtApp } from './build.ts'

/** iOS 15.0 or Chromium 100 skip these. A fallback in the same rule is no help: the minifier drops it. */
const tooNew =
  /overflow[-\w]*:[^;}]*\bclip\b|\d[dsl]v[hw]|\dcq[whib]|:has\(|color-mix\(|subgrid|@container|@layer|@media[^{]*[<>]|[{;}]&|(?:justify|align)-(?:content|items):[^;}]*(?<![-\w])(?:start|end|left|right)\b/g

const findFiles = (ending: string) =>
  readdirSync(builtApp, { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith(ending))

test('the built styles hold nothing that the oldest phones lack, unless they ask first', () => {
  const sheets = findFiles('.css')
  const found = sheets.flatMap(file => {
    const styles = postcss.parse(readFileSync(`${builtApp}/${file}`, 'utf8'))
    styles.walkAtRules('supports', rule => void rule.remove())
    return [...String(styles).matchAll(tooNew)].map(([match]) => `${file}: ${match}`)
  })
  expect(sheets).not.toEqual([])
  expect(found).toEqual([])
})

/** Syntax that iOS 15.0 can't parse, and functions that neither it nor `polyfills.ts` has. */
const unknown =
  /\(\?<[=!]|\bstatic\s*\{|\bstructuredClone\(|\b(?:URL\.(?:canParse|parse)|Promise\.(?:withResolvers|try)|AbortSignal\.(?:any|timeout)|(?:Object|Map)\.groupBy|Array\.fromAsync)\(/g

test('the built scripts, those of libraries too, hold nothing that iOS 15.0 stumbles over', () => {
  const scripts = findFiles('.js')
  const found = scripts.flatMap(file =>
    [...readFileSync(`${builtApp}/${file}`, 'utf8').matchAll(unknown)].map(([match]) => `${file}: ${match}`),
  )
  expect(scripts).toContain('sw.js')
  expect(found).toEqual([])
})
