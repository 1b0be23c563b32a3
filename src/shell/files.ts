/**
 * The app's own files. A temporary one lives until the app is closed; a saved one, at `_doc/…`, until the session ends.
 * Every path ends with its extension.
 */
import { openDB, type IDBPDatabase } from 'idb'
import { FILES_DATABASE } from './databases'
import { PlatformRefusal } from './refusal'
import { onSessionEnd } from './sessionEnd'

const STORE = 'saved'
const SAVED = '_doc/'

const temporary = new Map<string, File>()
/** Addresses of saved files that have been shown. */
const shown = new Map<string, Promise<string>>()

const extensionOf = ({ name, type }: File) =>
  /\.(\w+)$/.exec(name)?.[1] ?? type.replace(/^.*\/(x-)?|[;+].*$/g, '').replace('jpeg', 'jpg')

let opened: Promise<IDBPDatabase> | undefined

/** Closes itself when `forgetDatabases` deletes it, and opens anew at the next call. */
const database = () =>
  (opened ??= openDB(FILES_DATABASE, 1, {
    upgrade: created => void created.createObjectStore(STORE),
    blocking: (_current, _next, event) => {
      opened = undefined
      ;(event.target as IDBDatabase).close()
    },
    terminated: () => (opened = undefined),
  }))

const release = (address: string) => URL.revokeObjectURL(address.replace(/#.*/, ''))

function releaseAll() {
  for (const path of temporary.keys()) release(path)
  for (const address of shown.values()) void address.then(release, () => undefined)
  temporary.clear()
  shown.clear()
}

let ending: unknown

/** Registers the session-end cleanup on first use, which keeps this module out of the start bundle. */
function createAddress(file: File) {
  ending ??= onSessionEnd(releaseAll)
  return URL.createObjectURL(file)
}

/** The path of a temporary file; as it is an address too, `<img>` shows it at once. */
export function keepTemporary(file: File) {
  const path = `${createAddress(file)}#.${extensionOf(file)}`
  temporary.set(path, file)
  return path
}

/** Copies a file into the app's storage and answers the copy's path. */
export async function saveFile(path: string) {
  const file = await readFile(path)
  const [id] = crypto.getRandomValues(new Uint32Array(1))
  const saved = `${SAVED}${Date.now()}_${id}.${extensionOf(file)}`
  await (await database()).put(STORE, file, saved)
  return saved
}

async function findFile(path: string): Promise<File | undefined> {
  if (path.startsWith(SAVED)) return (await database()).get(STORE, path)
  return temporary.get(path) ?? fetchFile(path)
}

async function fetchFile(path: string) {
  const response = await fetch(path).catch(() => undefined)
  if (!response?.ok) return undefined
  const blob = await response.blob()
  return new File([blob], path.replace(/^data:.*|^.*\/|[?#].*$/g, ''), { type: blob.type })
}

/** Reads a saved or temporary file, or whatever else has an address. */
export async function readFile(path: string): Promise<File> {
  const file = await findFile(path)
  if (!file) throw new PlatformRefusal('readFile:fail no such file')
  return file
}

/** An address that `<img>`, `<video>` and `<audio>` show. */
export async function fileUrl(path: string) {
  if (!path.startsWith(SAVED)) return path
  const address = shown.get(path) ?? readFile(path).then(createAddress)
  shown.set(path, address)
  address.catch(() => shown.delete(path))
  return address
}
