import TencentCloudChat from '@tencentcloud/chat'
import UploadPlugin from 'tim-upload-plugin'
import type { SdkModule } from './sdk'

/** Only errors: the SDK's log names users. */
const ERRORS_ONLY = 4

export const sdk: SdkModule = {
  create(options) {
    const chat = TencentCloudChat.create(options)
    chat.setLogLevel(ERRORS_ONLY)
    chat.registerPlugin({ 'tim-upload-plugin': UploadPlugin })
    return chat
  },
}
