import { loadQuietly } from '@/shell/lateCode'
import type { Socket } from '../../keepConnected'
import { lost, type Service } from '../service'
import { createConnection } from './connection'
import type { Upload } from './media'

export interface Address {
  open: () => Socket
  /** The origin of its files. */
  root: string
}

/** The messaging service of the sandbox: operations over one WebSocket, files over HTTP. */
export const createSocketService = ({ upload, ...address }: Address & { upload?: Upload }): Service => ({
  connect: hooks => createConnection(address, hooks),
  async upload(message, files, onProgress) {
    // Loaded when somebody sends a file.
    const media = await loadQuietly(() => import('./media')).catch(() => Promise.reject(lost))
    const send = upload ?? media.uploadTo(`${address.root}/oss/minio/upload`)
    return media.uploadFiles(message, files, send, onProgress)
  },
})
