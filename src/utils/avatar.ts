import { showToast } from '@/shell/feedback'
import { chooseImage, uploadImage } from './media'

type Wait = <Result>(work: () => Promise<Result>, text: string) => Promise<Result>

/**
 * One picture from the camera or the album, cut square and uploaded: the file service's answer. `wait` is the page's.
 * `undefined` when the user left or the transfer failed; he then reads `failureText`, if there is one.
 */
export async function uploadAvatar(wait: Wait, failureText?: string) {
  try {
    const { tempFilePaths } = await chooseImage(undefined, { width: 600, height: 600, quality: 100 }, 1)
    return await wait(() => uploadImage(tempFilePaths[0]!), '上传中')
  } catch {
    if (failureText) showToast(failureText)
  }
}
