// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { parse, type Rule } from 'postcss'
import { expect, test } from 'vitest'

/** What iOS 15 or Chromium 100 lack, the build can't rewrite, and the linter can't see: styles, templates, patterns. */
const tooNew = /\d[dsl]vh|:has\(|color-mix\(|@container|\(\?<[=!]|\.to(Sorted|Reversed|Spliced)\(/

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })

test('the app uses nothing that the oldest phones lack', () => {
  const found = files
    .filter(file => /\.(vue|css|ts)$/.test(file) && !file.endsWith('.test.ts'))
    .flatMap(file => {
      const text = readFileSync(`src/${file}`, 'utf8').replace(/^@supports.*?^}|CSS\.supports\(.*?\)/gms, '')
      const match = tooNew.exec(text)
      return match ? `${file}: ${match[0]}` : []
    })
  expect(found).toEqual([])
})

const knownSelectors = new Set(
  `:active :checked :disabled :empty :enabled :first-child :first-of-type :focus :focus-within :hover :is :last-child
  :last-of-type :not :nth-child :nth-last-child :nth-of-type :only-child :placeholder-shown :root :where
  ::after ::before ::placeholder :deep :slotted :global`.split(/\s+/),
)
const findUnknown = (selector: string) =>
  selector
    .match(/::?[a-z][a-z-]*| of /g)
    ?.find(word => !knownSelectors.has(word) && !word.startsWith('::-webkit-'))

/** Only what is seen by keys may be missing, and nothing else may stand in such a rule: a phone drops all of it. */
const isForKeysOnly = ({ selectors }: Rule) =>
  selectors.every(selector => findUnknown(selector.replace(/\(.*\)/, '')) === ':focus-visible')

test('no rule is dropped for a selector that the oldest phones lack', () => {
  const found: string[] = []
  for (const file of files.filter(name => /\.(vue|css)$/.test(name))) {
    const text = readFileSync(`src/${file}`, 'utf8')
    const styles = file.endsWith('.css') ? [text] : text.split(/<style.*>/).slice(1)
    for (const style of styles)
      parse(style.replace('</style>', '').replace(/^@supports.*?^}/gms, '')).walkRules(rule => {
        if (findUnknown(rule.selector) && !isForKeysOnly(rule)) found.push(`${file}: ${rule.selector}`)
      })
  }
  expect(found).toEqual([])
})
