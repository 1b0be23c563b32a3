import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { chooseImage, uploadImage } from './media'

/**
 * One picture from the camera or the album, cut square and uploaded: the file service's answer.
 * Nothing when the user left or the transfer failed; he then reads `failureText`, if there is one.
 */
export async function uploadAvatar(failureText?: string) {
  try {
    const { tempFilePaths } = await chooseImage(undefined, { width: 600, height: 600, quality: 100 }, 1)
    showLoading()
    return await uploadImage(tempFilePaths[0]!)
  } catch {
    if (failureText) showToast(failureText)
  } finally {
    hideLoading()
  }
}
