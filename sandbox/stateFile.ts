/** Keeps the sandbox's state in one file, so that what was entered survives a restart. */
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { deserialize, serialize } from 'node:v8'
import { createFiles } from './files/state.ts'
import type { Account } from './im/state.ts'
import { createState, type State } from './state.ts'

/** Raise it when a record of the state changes its shape: files of other versions are set aside. */
const VERSION = 1
const SAVE_AFTER_MS = 500

/** Without what lives only as long as the process: the clock, calls, connections and what waits for them. */
function toSaved({ now: _now, calls: _calls, files, im, ...areas }: State) {
  const { now: _imNow, epoch: _epoch, accounts, ...messaging } = im
  const offline = [...accounts].map(([id, account]): [string, Account] => [
    id,
    { ...account, timeline: [], sessions: new Set() },
  ])
  return { ...areas, files: files.kept, im: { ...messaging, accounts: new Map(offline) } }
}

type Saved = ReturnType<typeof toSaved>

/** The areas with the names of their tables. */
const outlineOf = (saved: Saved) =>
  Object.entries(saved)
    .map(([area, tables]) => `${area}: ${Object.keys(tables).toSorted().join()}`)
    .toSorted()
    .join('\n')

/** Throws when the bytes are no state of this version of the sandbox. */
export function decodeState(bytes: Buffer, fresh: State): State {
  const { version, saved } = deserialize(bytes) as { version: number; saved: Saved }
  if (version !== VERSION || outlineOf(saved) !== outlineOf(toSaved(fresh)))
    throw new Error('another version wrote it')
  // The fresh epoch makes every phone read its conversations anew.
  return { ...fresh, ...saved, files: createFiles(saved.files), im: { ...fresh.im, ...saved.im } }
}

export const encodeState = (state: State) => serialize({ version: VERSION, saved: toSaved(state) })

function setAside(file: string, reason: string) {
  const aside = `${file}.${Date.now()}`
  renameSync(file, aside)
  console.log(`${reason} It is now ${aside}, and the sandbox starts from the samples.`)
}

function readState(file: string, isFresh: boolean) {
  const fresh = createState()
  if (!existsSync(file)) return fresh
  try {
    if (!isFresh) return decodeState(readFileSync(file), fresh)
    setAside(file, 'The old state was set aside.')
  } catch (error) {
    setAside(file, `${file} can't be read (${(error as Error).message}).`)
  }
  return fresh
}

function isRunning(pid: number) {
  try {
    return pid > 0 && process.kill(pid, 0)
  } catch {
    return false
  }
}

/** Two sandboxes on one file would each overwrite what the other has kept. */
function lock(file: string) {
  const mark = `${file}.lock`
  const holder = existsSync(mark) ? Number(readFileSync(mark, 'utf8')) : 0
  if (holder !== process.pid && isRunning(holder))
    throw `Another sandbox (process ${holder}) keeps its state in ${file}. End it, or remove ${mark}.`
  writeFileSync(mark, String(process.pid))
  return () => rmSync(mark, { force: true })
}

/** The state in the file, or the samples. `changed` writes it a moment later, `close` at once. */
export function openStateFile(file: string, isFresh = false) {
  mkdirSync(dirname(file), { recursive: true })
  const unlock = lock(file)
  const state = readState(file, isFresh)
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Whole or not at all: the new file takes the old one's place only when it is on the disk. */
  function save() {
    clearTimeout(timer)
    timer = undefined
    try {
      writeFileSync(`${file}.new`, encodeState(state), { mode: 0o600, flush: true })
      renameSync(`${file}.new`, file)
    } catch (error) {
      console.error(`The state could not be written to ${file}: ${(error as Error).message}`)
    }
  }

  return {
    state,
    changed: () => void (timer ??= setTimeout(save, SAVE_AFTER_MS)),
    close() {
      if (timer) save()
      unlock()
    },
  }
}
