// @vitest-environment node
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { serialize } from 'node:v8'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openStateFile } from './stateFile.ts'

let folder: string
let file: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'state-'))
  file = join(folder, 'state')
  vi.spyOn(console, 'log').mockReturnValue()
})
afterEach(() => rmSync(folder, { recursive: true }))

/** One run of the sandbox, in which the first person takes a name. Answers the name that the run found. */
function rename(nickName: string, isFresh = false) {
  const { state, changed, close } = openStateFile(file, isFresh)
  const [person] = state.uac.people
  const found = person!.nickName
  person!.nickName = nickName
  changed()
  close()
  return found
}

const setAside = () =>
  readdirSync(folder)
    .filter(name => /\.\d+$/.test(name))
    .map(name => readFileSync(join(folder, name)))

test('a change is there at the next start, until the samples are asked for', () => {
  const sample = rename('甲')
  expect(rename('乙')).toBe('甲')
  expect(rename('丙', true)).toBe(sample)
  expect(setAside()).toHaveLength(1)
})

test.each([
  ['is no state', () => Buffer.from('hello')],
  ['was cut off', () => readFileSync(file).subarray(0, 5000)],
  ['lacks an area', () => serialize({ version: 1, saved: { uac: {} } })],
])('a file that %s is set aside as it is', (_, spoil) => {
  const sample = rename('甲')
  const bytes = spoil()
  writeFileSync(file, bytes)
  expect(rename('乙')).toBe(sample)
  expect(setAside().map(kept => kept.equals(bytes))).toEqual([true])
})

test('a write that fails says so, and leaves the last state', () => {
  const said = vi.spyOn(console, 'error').mockReturnValue()
  rename('甲')
  mkdirSync(`${file}.new`)
  rename('乙')
  expect(said).toHaveBeenCalledOnce()
  expect(rename('丙')).toBe('甲')
})

test('a second sandbox does not take the file of one that runs', () => {
  writeFileSync(`${file}.lock`, String(process.ppid))
  expect(() => openStateFile(file)).toThrow('Another sandbox')
})
