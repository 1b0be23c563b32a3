/** What the phone keeps of one user, in a database of its own. */
import { deleteDB, openDB } from 'idb'

const tables = ['meta', 'conversations', 'histories', 'outbox', 'readMarks'] as const
type Table = (typeof tables)[number]

/** No value: the key goes. No key: the whole table goes. */
export type Change = [table: Table, key?: string, value?: unknown]

export interface Vault {
  get<T>(table: Table, key: string): Promise<T | undefined>
  all<T>(table: Table): Promise<T[]>
  /** Everything or nothing, in the order of the calls. */
  write(changes: Change[]): Promise<void>
}

const PREFIX = 'im-'

/** Without a database (a private window, a full disk) the app works from memory. */
const nothing: Vault = {
  get: async () => undefined,
  all: async () => [],
  write: async () => undefined,
}

export async function openVault(userId: string): Promise<Vault> {
  const db = await openDB(PREFIX + userId, 1, {
    upgrade(created) {
      for (const table of tables) created.createObjectStore(table)
    },
    // Somebody logs out, here or in another window.
    blocking: (_current, _blocked, event) => (event.target as IDBDatabase).close(),
  }).catch(() => undefined)
  if (!db) return nothing

  return {
    get: (table, key) => db.get(table, key).catch(() => undefined),
    all: table => db.getAll(table).catch(() => []),
    async write(changes) {
      if (!changes.length) return
      try {
        const transaction = db.transaction([...new Set(changes.map(([table]) => table))], 'readwrite')
        const steps = changes.map(([name, key, value]) => {
          const table = transaction.objectStore(name)
          if (key === undefined) return table.clear()
          return value === undefined ? table.delete(key) : table.put(value, key)
        })
        await Promise.all([...steps, transaction.done])
      } catch (error) {
        console.warn('im: not kept on the phone', (error as Error).name)
      }
    },
  }
}

const listNames = async () =>
  (await indexedDB.databases()).flatMap(({ name }) => (name?.startsWith(PREFIX) ? name : []))

/** Deletes what the phone keeps, also of a user whose login ran out. */
export async function clearVaults() {
  const names = await listNames().catch(() => [])
  await Promise.all(
    // Another window may hold on to one for a moment; nobody waits for that.
    names.map(name => new Promise(done => void deleteDB(name, { blocked: done }).then(done, done))),
  )
}
