// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { beginnings } from './features'

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
  .map(file => file.replaceAll('\\', '/'))
const THROUGH_THE_LOADER = /\b(loadCode|loadQuietly|loadSoon|loadAhead|lateComponent)\(\s*\(\) =>\s*import\(/g
const LATE_CODE = /\bdefineAsyncComponent\b|\bimport\((?!\))|import\.meta\.glob(?!.*eager: true)/

// Anything else would fail without a word, and without a way to try again.
test('all late code comes through the loader', () => {
  const isPastLoader = (file: string) =>
    LATE_CODE.test(readFileSync(`src/${file}`, 'utf8').replace(THROUGH_THE_LOADER, ''))
  expect(sources.filter(isPastLoader)).toEqual([])
})

// A file that has moved would come with what every phone fetches ahead.
test('what is to come late is where the table says', () => {
  const isNowhere = ({ path }: { path: string }) => !sources.some(file => `/${file}`.startsWith(path))
  expect(beginnings.filter(isNowhere)).toEqual([])
})
