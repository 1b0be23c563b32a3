import { timKit, type CreatedMessage } from '@/plugins/im'
import { isExpected } from '@/shell/expected'
import { showActionSheet, showToast } from '@/shell/feedback'
import { chooseImage, chooseVideo } from '@/utils/media'
import { coverOf } from './videoCover'

const MAX_IMAGES = 9

type Source = 'album' | 'camera'

async function createImages(source: Source) {
  const { tempFilePaths } = await chooseImage(source, undefined, MAX_IMAGES)
  return tempFilePaths.map(path => timKit.createImageMessage({ path }))
}

async function createVideo(source: Source) {
  const { tempFilePath: path, duration } = await chooseVideo(source)
  const type = path.split('.').pop() ?? ''
  return [timKit.createVideoMessage({ path, duration, type, snapshotPath: await coverOf(path) })]
}

/** Asks for pictures or a video, and sends them. The user may go on, or leave the chat, while they are prepared. */
export async function sendMedia(source: Source, send: (message: CreatedMessage) => void) {
  const { tapIndex } = await showActionSheet(['图片', '视频'])
  const created = tapIndex === 0 ? createImages(source) : createVideo(source)
  const messages = await created.catch((error: unknown) => {
    if (!isExpected(error)) showToast(tapIndex === 0 ? '图片读取失败' : '视频读取失败')
    throw error
  })
  messages.forEach(send)
}
