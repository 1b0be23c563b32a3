import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'

interface Kept {
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

const cover = new Uint8Array(readFileSync(join(import.meta.dirname, 'cover.jpg')))

/** The uploaded files, by name. */
export function createFiles(kept = new Map<string, Kept>()) {
  /** Keeps a file and answers its path. Every video has a cover at the same name with another ending. */
  function keep({ type, bytes }: Kept, ending: string) {
    const name = randomUUID()
    const isVideo = type.startsWith('video/')
    if (isVideo) kept.set(`${name}.jpg`, { type: 'image/jpeg', bytes: cover })
    const path = `${name}.${isVideo ? 'mp4' : ending}`
    kept.set(path, { type, bytes })
    return `/oss/files/${path}`
  }

  return { kept, keep, find: (name: string) => kept.get(name) }
}
