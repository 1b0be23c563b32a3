// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** What iOS 15 or Chromium 100 lack, the build can't rewrite, and the linter can't see: styles, templates, patterns. */
const tooNew = /\d[dsl]vh|:has\(|color-mix\(|@container|\(\?<[=!]|\.to(Sorted|Reversed|Spliced)\(/

test('the app uses nothing that the oldest phones lack', () => {
  const found = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(vue|css|ts)$/.test(file) && !file.endsWith('.test.ts'))
    .flatMap(file => {
      const text = readFileSync(`src/${file}`, 'utf8').replace(/^@supports.*?^}|CSS\.supports\(.*?\)/gms, '')
      const match = tooNew.exec(text)
      return match ? `${file}: ${match[0]}` : []
    })
  expect(found).toEqual([])
})
