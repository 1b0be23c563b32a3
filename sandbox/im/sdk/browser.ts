/** In the journeys' second build this stands where the vendor's package does, and its upload plug-in. */
import { uploadFiles, uploadTo } from '../../../src/plugins/im/socket/media.ts'
import { createStandIn } from './standIn.ts'

const send = uploadTo(`${location.origin}/oss/minio/upload`)

export default createStandIn({
  open: () => new WebSocket(`${location.origin.replace('http', 'ws')}/im`),
  root: location.origin,
  upload: (message, file) => uploadFiles(message, { file }, send),
})
