// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** Use `isAccepted`, `acceptedWith` and `utils/refusals.ts`. */
const byHand = /\bcode ?(:|[!=]==?) 200\b|showToast\((answer\??\.)?message\)/

test('nobody reads the gateway’s code, or tells its refusal, by hand', () => {
  const found = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(vue|ts)$/.test(file) && !/(\.test|\benvelope)\.ts$/.test(file))
    .flatMap(file => {
      const match = byHand.exec(readFileSync(`src/${file}`, 'utf8'))
      return match ? `${file}: ${match[0]}` : []
    })
  expect(found).toEqual([])
})
