import { timKit, type CreatedMessage } from '@/plugins/im'
import { showActionSheet } from '@/shell/feedback'
import { fileUrl } from '@/shell/files'
import { chooseImage, chooseVideo } from '@/utils/media'
import { coverOf } from './videoCover'

const MAX_IMAGES = 9

async function createImages(source: 'album' | 'camera') {
  const { tempFilePaths } = await chooseImage(source, undefined, MAX_IMAGES)
  const addresses = await Promise.all(tempFilePaths.map(fileUrl))
  return addresses.map(path => timKit.createImageMessage({ path }))
}

async function createVideo(source: 'album' | 'camera') {
  const { tempFilePath, duration } = await chooseVideo(source)
  const path = await fileUrl(tempFilePath)
  const type = tempFilePath.split('.').pop() ?? ''
  return [timKit.createVideoMessage({ path, duration, type, snapshotPath: await coverOf(path) })]
}

/** Asks for pictures or a video; rejects when the user cancels. */
export async function chooseMedia(source: 'album' | 'camera'): Promise<CreatedMessage[]> {
  const { tapIndex } = await showActionSheet(['图片', '视频'])
  return tapIndex === 0 ? createImages(source) : createVideo(source)
}
