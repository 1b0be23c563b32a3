// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** Use `isAccepted`, `acceptedWith` and `utils/refusals.ts`. */
const byHand = /\bcode ?(:|[!=]==?) 200\b|showToast\((answer\??\.)?message\)/
/** A promise is never false: without `await` every refusal passes for a success, and the compiler says nothing. */
const notAwaited = /!(\w+\.)*(send|accepted|confirm)\(/

test('nobody reads the gateway’s code, or tells its refusal, by hand, or goes on before the answer', () => {
  const found = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(vue|ts)$/.test(file) && !/(\.test|\benvelope)\.ts$/.test(file))
    .flatMap(file => {
      const text = readFileSync(`src/${file}`, 'utf8')
      const match = byHand.exec(text) ?? notAwaited.exec(text)
      return match ? `${file}: ${match[0]}` : []
    })
  expect(found).toEqual([])
})
