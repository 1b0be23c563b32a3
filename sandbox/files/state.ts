import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Refusal } from '../router.ts'

interface Kept {
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

const cover = new Uint8Array(readFileSync(join(import.meta.dirname, 'cover.jpg')))

/**
 * The path of a file in this store, whichever address the phone reached it at. Pictures on a host of the sender's choice
 * would tell him who looks at them and when, and could change after they were checked.
 */
export function storedPath(url: string) {
  const path = url.replace(/^https?:\/\/[^/]+(?=\/oss\/)/, '')
  if (path && !/^\/(oss|static)(\/[\w-][\w.-]*)+$/.test(path)) throw new Refusal('请重新上传图片')
  return path
}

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
