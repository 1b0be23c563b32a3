/** The browser's databases in which the app keeps something of its user. */
import { getItem } from './storage'

export const DRAFTS_DATABASE = 'drafts'
/** Followed by the user's id. */
export const MESSAGES_PREFIX = 'im-'
/** Its tables in which messages wait to be sent. */
export const UNSENT_TABLES = ['outbox'] as const
/** The key that tells whose messages they are. */
export const ACCOUNT = 'account'

/** The login has ended without the user's will: what he has not sent waits for him, and his chats go. */
function keepUnsentAlone(name: string) {
  const request = indexedDB.open(name)
  // The database was deleted meanwhile, and must not be created again.
  request.addEventListener('upgradeneeded', () => request.transaction!.abort())
  request.addEventListener('success', () => {
    const db = request.result
    db.addEventListener('versionchange', () => db.close())
    const tables = Array.from(db.objectStoreNames).filter(table => !UNSENT_TABLES.includes(table as never))
    const others = [IDBKeyRange.upperBound(ACCOUNT, true), IDBKeyRange.lowerBound(ACCOUNT, true)]
    const transaction = db.transaction(tables, 'readwrite')
    for (const table of tables) for (const keys of others) transaction.objectStore(table).delete(keys)
    transaction.addEventListener('complete', () => db.close())
  })
}

/**
 * Deletes the databases of users who have left: when a session ends, and at each start, should they not have answered
 * then. Those of the stored user stay: he has signed in in another tab, or his login has expired.
 */
export async function forgetDatabases() {
  const userId = getItem('userId')
  const isForgotten = (name: string) =>
    (name === DRAFTS_DATABASE && !userId) ||
    (name.startsWith(MESSAGES_PREFIX) && name !== MESSAGES_PREFIX + userId)
  for (const { name = '' } of await indexedDB.databases())
    if (isForgotten(name)) indexedDB.deleteDatabase(name)
    else if (name === MESSAGES_PREFIX + userId && !getItem('access_token')) keepUnsentAlone(name)
}
