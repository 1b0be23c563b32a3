/** What a database did not take waits in the small storage, from where the next start moves it into the database. */
import { onSessionEnd } from './sessionEnd'
import { getStorage, keysOfStorage, removeStorage, tryStorage } from './storage'

/** Without a value it has been deleted. */
export type Entry = [table: string, key: string, value?: unknown]

interface Spare {
  /** As JSON, in which a file is the number of its place in `files`. */
  text?: string
  files: { name: string; address: string }[]
}

/** Text takes a third more room than a file, and the storage holds some five million characters. */
const MOST_BYTES = 3_000_000

const nameOf = (database: string, [table, key]: Entry) => `spare ${database} ${table} ${key}`

/** The spares of this run; the `unsafe` ones are in memory alone. */
const names = { kept: new Set<string>(), unsafe: new Set<string>() }
onSessionEnd(() => Object.values(names).forEach(all => all.clear()))
/** Whether the page can be closed without a loss. */
export const areSafe = () => !names.unsafe.size

const addressOf = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(String(reader.result)))
    reader.addEventListener('error', reject)
    reader.readAsDataURL(file)
  })

async function pack(value: unknown): Promise<Spare | undefined> {
  const files: File[] = []
  const text = JSON.stringify(value, (_, part: unknown) =>
    part instanceof Blob ? { spareFile: files.push(part as File) - 1 } : part,
  )
  if (files.reduce((sum, { size }) => sum + size, 0) > MOST_BYTES) return undefined
  const addresses = await Promise.all(files.map(addressOf))
  return { text, files: files.map(({ name }, place) => ({ name, address: addresses[place]! })) }
}

function unpack({ text, files }: Spare): unknown {
  const fileAt = ({ name, address }: Spare['files'][number]) => {
    const [, type, data = ''] = /^data:(.*?);base64,(.*)$/.exec(address) ?? []
    return new File([Uint8Array.from(atob(data), char => char.charCodeAt(0))], name, { type })
  }
  const isFile = (part: unknown): part is { spareFile: number } =>
    typeof part === 'object' && part !== null && 'spareFile' in part
  return (
    text && JSON.parse(text, (_, part: unknown) => (isFile(part) ? fileAt(files[part.spareFile]!) : part))
  )
}

async function keepSpare(name: string, value: unknown) {
  const spare = await pack(value).catch(() => undefined)
  // Meanwhile the database may have taken a newer one, or the session has ended.
  if (spare && names.kept.has(name) && tryStorage(name, spare)) names.unsafe.delete(name)
}

let queue: Promise<unknown> = Promise.resolve()

export function keepSpares(database: string, entries: Entry[]) {
  for (const entry of entries) {
    const name = nameOf(database, entry)
    for (const all of Object.values(names)) all.add(name)
    // A file takes its time, and the newest value must come last.
    queue = queue.then(() => keepSpare(name, entry[2]))
  }
}

/** Deletes the spares of entries that the database has taken after all. */
export function dropSpares(database: string, entries: Entry[]) {
  for (const entry of names.kept.size ? entries : []) {
    const name = nameOf(database, entry)
    names.unsafe.delete(name)
    if (names.kept.delete(name)) removeStorage(name)
  }
}

const storedFor = (database: string) => keysOfStorage().filter(name => name.startsWith(`spare ${database} `))

export const hasSpares = (database: string) => storedFor(database).length > 0

/** `drop` them once they are in the database. */
export function takeSpares(database: string) {
  const stored = storedFor(database)
  const entries = stored.map((name): Entry => {
    const [, , table = '', ...key] = name.split(' ')
    return [table, key.join(' '), unpack(getStorage<Spare>(name) || { files: [] })]
  })
  return { entries, drop: () => stored.forEach(removeStorage) }
}
