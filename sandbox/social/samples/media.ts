/** The pictures and the video of the sample posts. They never change, so they are no part of the state. */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { answerFile } from '../../files/routes.ts'
import type { Gateway } from '../../http.ts'

const sources = {
  'cold.jpg': '../../im/samples/media',
  'delivery.jpg': '../../im/samples/media',
  'label.jpg': '../../im/samples/media',
  'port.jpg': 'media',
  'cartons.jpg': 'media',
  'truck.jpg': 'media',
  'slices.jpg': 'media',
  'port.mp4': 'media',
}
export type SampleFile = keyof typeof sources

export const sampleAddress = (file: SampleFile) => `/oss/files/social/${file}`

export function serveSampleMedia(gateway: Gateway) {
  for (const [file, folder] of Object.entries(sources))
    gateway.get(sampleAddress(file as SampleFile), async c =>
      answerFile(c, {
        type: file.endsWith('.mp4') ? 'video/mp4' : 'image/jpeg',
        bytes: new Uint8Array(await readFile(join(import.meta.dirname, folder, file))),
      }),
    )
}
