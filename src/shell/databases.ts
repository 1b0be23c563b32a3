/** The browser's databases in which the app keeps something of its user. */
import { getItem } from './storage'

export const FILES_DATABASE = 'files'
/** Followed by the user's id. */
export const MESSAGES_PREFIX = 'im-'

/** For the end of a session: it may end before the code that uses them has come. Another tab's new login keeps them. */
export async function forgetDatabases() {
  const databases = await indexedDB.databases()
  if (getItem('userId')) return
  for (const { name = '' } of databases)
    if (name === FILES_DATABASE || name.startsWith(MESSAGES_PREFIX)) indexedDB.deleteDatabase(name)
}
