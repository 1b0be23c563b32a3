import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { AttachmentFile } from '../../../src/api/erp/shared.ts'
import type { createFiles } from '../../files/state.ts'

const folder = join(import.meta.dirname, '../../im/samples/media')

/** What people photograph when goods leave a cold store. */
const samples = { delivery: '提货单.jpg', label: '外箱标签.jpg' }

export const keepPictures = (files: ReturnType<typeof createFiles>): AttachmentFile[] =>
  Object.entries(samples).map(([picture, name]) => {
    const bytes = new Uint8Array(readFileSync(join(folder, `${picture}.jpg`)))
    return {
      url: files.keep({ type: 'image/jpeg', bytes }, 'jpg'),
      name,
      fileSize: bytes.length,
      fileType: 1,
    }
  })
