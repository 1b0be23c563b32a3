/** In the journeys' second build this stands where the vendor's package does, and its upload plug-in. */
import { uploadFiles, uploadTo } from '../../../src/plugins/im/socket/media.ts'
import { createStandIn } from './standIn.ts'

const send = uploadTo(`${location.origin}/oss/minio/upload`)

/** The vendor's service makes a video's first picture by itself. */
async function drawSnapshot() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 160, height: 90 })
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg'))
  return new File([blob!], 'snapshot.jpg', { type: 'image/jpeg' })
}

export default createStandIn({
  open: () => new WebSocket(`${location.origin.replace('http', 'ws')}/im`),
  root: location.origin,
  // The samples are some weeks old.
  historyDays: 365,
  upload: async (message, file) =>
    uploadFiles(message, { file, snapshot: message.videoElem && (await drawSnapshot()) }, send),
})
