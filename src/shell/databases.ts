/** The browser's databases in which the app keeps something of its user. */
import { getItem } from './storage'

export const FILES_DATABASE = 'files'
/** Followed by the user's id. */
export const MESSAGES_PREFIX = 'im-'

/**
 * For the end of a session: it may end before the code that uses them has come. Those of the stored user stay: he has
 * signed in in another tab, or his login has expired.
 */
export async function forgetDatabases() {
  const userId = getItem('userId')
  const isForgotten = (name: string) =>
    name === FILES_DATABASE ? !userId : name.startsWith(MESSAGES_PREFIX) && name !== MESSAGES_PREFIX + userId
  for (const { name = '' } of await indexedDB.databases())
    if (isForgotten(name)) indexedDB.deleteDatabase(name)
}
