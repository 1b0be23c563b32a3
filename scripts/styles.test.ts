// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const styleLines = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => file.endsWith('.vue'))
  .flatMap(file => {
    const [, ...styles] = readFileSync(`src/${file}`, 'utf8').split('<style')
    return styles.flatMap(style => style.split('\n')).map(line => ({ file, line }))
  })

const findLines = (isWrong: (line: string) => unknown) =>
  styleLines.filter(({ line }) => isWrong(line)).map(({ file, line }) => `${file}: ${line.trim()}`)

// Nested, it compiles to `.a [data-v] b`, which misses the children of `.a` and slot content.
test(':deep() is written at the top level, as `.a :deep(b)`', () => {
  expect(findLines(line => /^\s.*:deep\(/.test(line))).toEqual([])
})

// Chromium 156 then sometimes draws nothing more while pages slide: the phone stays blank.
test('hidden places are not hidden by `content-visibility`', () => {
  expect(findLines(line => /^\s*content-visibility:/.test(line))).toEqual([])
})

test('a colour that has a token is written by its name', () => {
  const coloursIn = (text: string) => text.toLowerCase().match(/#[\da-f]{3,8}\b/g) ?? []
  const tokens = new Set(coloursIn(readFileSync('src/styles/tokens.css', 'utf8')))
  expect(findLines(line => coloursIn(line).some(colour => tokens.has(colour)))).toEqual([])
})
