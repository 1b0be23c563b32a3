/** The user's own files in a message that waits: kept with it, since addresses of files do not outlive the page. */
import { keepTemporary, readFile } from '@/shell/files'
import type { Draft } from './outbox'

export interface MediaFiles {
  file: File
  snapshot?: File
}

export async function readFiles({ imageElem, soundElem, videoElem }: Draft): Promise<MediaFiles> {
  const path = (imageElem ?? soundElem ?? videoElem)!.path
  return {
    file: await readFile(path),
    ...(videoElem && { snapshot: await readFile(videoElem.snapshotPath) }),
  }
}

/** The message with paths at which this run of the app can read its files. */
export function localPaths(
  { imageElem, soundElem, videoElem }: Draft,
  { file, snapshot }: MediaFiles,
): Partial<Draft> {
  const path = keepTemporary(file)
  if (imageElem) return { imageElem: { ...imageElem, path } }
  if (soundElem) return { soundElem: { ...soundElem, path } }
  return { videoElem: { ...videoElem!, path, snapshotPath: snapshot ? keepTemporary(snapshot) : '' } }
}
