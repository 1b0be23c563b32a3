/** The browser's databases in which the app keeps something of its user. */
import { getItem } from './storage'

export const DRAFTS_DATABASE = 'drafts'
/** Followed by the user's id. */
export const MESSAGES_PREFIX = 'im-'

/**
 * For the end of a session: it may end before the code that uses them has come. Those of the stored user stay: he has
 * signed in in another tab, or his login has expired.
 */
export async function forgetDatabases() {
  const userId = getItem('userId')
  const isForgotten = (name: string) =>
    name === DRAFTS_DATABASE ? !userId : name.startsWith(MESSAGES_PREFIX) && name !== MESSAGES_PREFIX + userId
  for (const { name = '' } of await indexedDB.databases())
    if (isForgotten(name)) indexedDB.deleteDatabase(name)
}

/** Earlier versions kept a copy of every photo and video that was sent. */
export const dropOldCopies = () => void indexedDB.deleteDatabase('files')
