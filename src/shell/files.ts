/** Files that the user has chosen or made. Each lives until the app is closed or the session ends; its path ends with its extension. */
import { PlatformRefusal } from './refusal'
import { onSessionEnd } from './sessionEnd'

const files = new Map<string, File>()

const extensionOf = ({ name, type }: File) =>
  /\.(\w+)$/.exec(name)?.[1] ?? type.replace(/^.*\/(x-)?|[;+].*$/g, '').replace('jpeg', 'jpg')

function releaseAll() {
  for (const path of files.keys()) URL.revokeObjectURL(path.replace(/#.*/, ''))
  files.clear()
}

let ending: unknown

/** The path of a file; as it is an address too, `<img>` shows it at once. */
export function keepTemporary(file: File) {
  // On first use, which keeps this module out of the start bundle.
  ending ??= onSessionEnd(releaseAll)
  const path = `${URL.createObjectURL(file)}#.${extensionOf(file)}`
  files.set(path, file)
  return path
}

async function fetchFile(path: string) {
  const response = await fetch(path).catch(() => undefined)
  if (!response?.ok) return undefined
  const blob = await response.blob()
  return new File([blob], path.replace(/^data:.*|^.*\/|[?#].*$/g, ''), { type: blob.type })
}

/** Reads a temporary file, or whatever else has an address. */
export async function readFile(path: string): Promise<File> {
  const file = files.get(path) ?? (await fetchFile(path))
  if (!file) throw new PlatformRefusal('readFile:fail no such file')
  return file
}
