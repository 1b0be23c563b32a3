import { timKit, type TimUserProfile } from '@/plugins/im'
import { TimCode } from '@/plugins/im/types'
import { onSessionEnd } from '@/shell/sessionEnd'
import { getItem, setItem } from '@/shell/storage'

const KEY = 'userInfo'

let own: TimUserProfile | undefined

onSessionEnd(() => (own = undefined))

/** Reads the signed-in user's messaging profile afresh. */
async function updateUserInfo() {
  const userId = timKit.getLoginUser()
  if (!userId) throw 'userId不存在'
  const { code, errMsg, members = [] } = await timKit.getUsersInfo({ userIdList: [userId] })
  if (code !== TimCode.ok || !members[0]) throw errMsg
  // Somebody else has signed in meanwhile.
  if (timKit.getLoginUser() !== userId) return
  setItem(KEY, members[0])
  own = getItem<TimUserProfile>(KEY) || undefined
}

/** The signed-in user's messaging profile; `undefined` when the service does not answer. */
async function getUserInfo() {
  if (!own) await updateUserInfo().catch(() => undefined)
  return own
}

const operations = { getUserInfo, updateUserInfo }
export default () => operations
