/** Choosing, uploading and saving pictures and videos. */
import { isAccepted } from '@/api/envelope'
import getConfig from '@/config'
import { Handled } from '@/shell/expected'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import type { SourceType } from '@/shell/fileInput'
import { keepTemporary, readFile } from '@/shell/files'
import { pickImages, type Crop } from '@/shell/imagePicker'
import { downloadFile, saveToAlbum, uploadFile } from '@/shell/transfer'
import { compressVideo, pickVideo } from '@/shell/videoPicker'
import { atHost, IMAGE_EXTENSIONS, isAcceptedImage, isTooLarge } from './mediaRules'

export { mp4ToJpg } from './mediaRules'

/** A file that the file service keeps; callers may hand the whole record on. */
export interface StoredFile {
  url: string
  [field: string]: unknown
}

export interface UploadResult {
  /** 200 is success. */
  code: number
  message: string
  result: StoredFile
}

/** Pictures that every phone can show, in the order of choice. */
export async function chooseImage(source?: SourceType, crop?: Crop, count = 5) {
  const picked = await pickImages({ source, crop, count, extensions: IMAGE_EXTENSIONS })
  if (picked.tempFilePaths.every(isAcceptedImage)) return picked
  showToast('暂不支持上传此格式的图片！')
  return Promise.reject<never>('err')
}

export const chooseImageNoSave = (source?: SourceType, crop?: Crop, count = 5) =>
  pickImages({ source, crop, count })

/** A video of at most a minute. */
export const chooseVideo = (source?: SourceType) => pickVideo(source, 60)

/** A video of at most half a minute, made smaller when it is large. */
export async function chooseVideoNoSave(source?: SourceType) {
  const video = await pickVideo(source, 30)
  if (!isTooLarge(video.size)) return video
  showLoading('视频压缩中')
  try {
    return { ...video, ...(await compressVideo(video.tempFilePath)) }
  } catch (error) {
    showToast('视频压缩失败')
    throw error
  } finally {
    hideLoading()
  }
}

async function upload(filePath: string, toVideoHost = false) {
  const { UPLOAD_FILE, CDN_VIDEO_ROOT } = getConfig()
  const { data } = await uploadFile(UPLOAD_FILE, filePath)
  const answer = JSON.parse(data) as UploadResult
  if (isAccepted(answer) && toVideoHost) answer.result.url = atHost(answer.result.url, CDN_VIDEO_ROOT)
  return answer
}

const tellFailure = () => showToast('文件上传失败')

/** Resolves also when the service refuses: callers test `code`. The user has read that it failed. */
export async function uploadImage(filePath: string, toVideoHost = false) {
  try {
    const answer = await upload(filePath, toVideoHost)
    if (!isAccepted(answer)) tellFailure()
    return answer
  } catch (error) {
    tellFailure()
    throw error instanceof Handled ? error : new Handled('the file service gave no readable answer')
  }
}

/** For callers that must stop when the service refuses. */
export async function uploadOrThrow(filePath: string, toVideoHost = false) {
  const answer = await uploadImage(filePath, toVideoHost)
  if (!isAccepted(answer)) throw new Handled(`upload refused with ${answer.code}`)
  return answer.result
}

/** Uploads in parallel. The result keeps the order, with null for a file that failed. */
export async function uploadAll(files: { path: string; isVideo?: boolean }[]) {
  const answers = await Promise.all(files.map(({ path, isVideo }) => upload(path, isVideo).catch(() => null)))
  const stored = answers.map(answer => (isAccepted(answer) ? answer.result : null))
  // Only after the last upload: a toast would replace the loading overlay of the others.
  if (stored.includes(null)) tellFailure()
  return stored
}

export const downLoadFile = (url: string) => downloadFile(url)

/** `saved` is what the user reads then. */
export async function saveFileToPhotosAlbum(path: string, isLocalFile = false, saved = '下载成功') {
  if (!path) return console.error('下载路径不得为空')
  showLoading('下载中', false)
  try {
    const { statusCode, tempFilePath } = isLocalFile
      ? { statusCode: 200, tempFilePath: path }
      : await downLoadFile(path)
    if (statusCode !== 200) throw new Handled(`download answered ${statusCode}`)
    await saveToAlbum(tempFilePath)
    showToast(saved)
  } catch (error) {
    console.warn('not saved to the album:', (error as Error).message)
    hideLoading()
  }
}

/** Writes an image that came as a data address into a file, and answers its path. */
export const base64ToPath = async (dataUrl: string) =>
  keepTemporary(await readFile(dataUrl.replace(/,\s+/, ',')))
