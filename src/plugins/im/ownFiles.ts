/** The user's own files in a message that waits: kept with it, since addresses of files do not outlive the page. */
import { keepTemporary, readFile } from '@/shell/files'
import type { TimMessage } from './types'
import type { Vault } from './vault'

const FILE_IS_GONE = '文件已不在手机上'

export interface MediaFiles {
  file: File
  snapshot?: File
}

/** Where this run of the app can read the files of a message. */
export interface FilePaths {
  path: string
  snapshotPath: string
}

type Media = Pick<TimMessage, 'imageElem' | 'soundElem' | 'videoElem'>

export function pathsOf({ imageElem, soundElem, videoElem }: Media): FilePaths {
  const { path = '', snapshotPath = '' } = { ...imageElem, ...soundElem, ...videoElem }
  return { path, snapshotPath }
}

export function withPaths<Message extends Media>(
  message: Message,
  { path, snapshotPath }: FilePaths,
): Message {
  const { imageElem, soundElem, videoElem } = message
  return {
    ...message,
    ...(imageElem && { imageElem: { ...imageElem, path } }),
    ...(soundElem && { soundElem: { ...soundElem, path } }),
    ...(videoElem && { videoElem: { ...videoElem, path, snapshotPath } }),
  }
}

export async function readFiles(message: Media): Promise<MediaFiles> {
  const { path, snapshotPath } = pathsOf(message)
  try {
    return { file: await readFile(path), ...(snapshotPath && { snapshot: await readFile(snapshotPath) }) }
  } catch {
    throw new Error(FILE_IS_GONE)
  }
}

/** The message with paths for files that were kept. */
export const showFiles = <Message extends Media>(message: Message, { file, snapshot }: MediaFiles) =>
  withPaths(message, { path: keepTemporary(file), snapshotPath: snapshot ? keepTemporary(snapshot) : '' })

/** They are kept beside their message, whose own record is plain text. */
export interface KeptFiles extends MediaFiles {
  /** The message's id. */
  filesOf: string
}

export function openFileStore(vault: Vault, kept: KeptFiles[]) {
  const files = new Map(kept.map(({ filesOf, ...own }) => [filesOf, Promise.resolve<MediaFiles>(own)]))
  const keyOf = (id: string) => `files ${id}`
  return {
    get: (id: string) => files.get(id) ?? Promise.reject(new Error(FILE_IS_GONE)),
    keep(id: string, reading: Promise<MediaFiles>) {
      files.set(id, reading)
      const write = (read: MediaFiles) =>
        vault.write(files.has(id) ? [['outbox', keyOf(id), { filesOf: id, ...read }]] : [])
      // What can't be read is refused when its turn comes.
      reading.then(write, () => undefined)
    },
    drop(id: string) {
      if (files.delete(id)) void vault.write([['outbox', keyOf(id)]])
    },
  }
}
