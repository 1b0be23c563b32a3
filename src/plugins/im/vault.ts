/** The IndexedDB storage of messaging: one database for each user. */
import { deleteDB, openDB } from 'idb'
import { MESSAGES_PREFIX } from '@/shell/databases'
import { getItem } from '@/shell/storage'

const tables = ['meta', 'conversations', 'histories', 'outbox', 'readMarks'] as const
type Table = (typeof tables)[number]

/** Without a value it deletes the key; without a key it clears the table. */
export type Change = [table: Table, key?: string, value?: unknown]

export interface Vault {
  get<T>(table: Table, key: string): Promise<T | undefined>
  all<T>(table: Table): Promise<T[]>
  /** One transaction; writes keep the order of the calls. */
  write(changes: Change[]): Promise<void>
}

/** Without a database (a private window, a full disk) the app works from memory. */
const nothing: Vault = {
  get: async () => undefined,
  all: async () => [],
  write: async () => undefined,
}

async function openDatabase(userId: string) {
  const db = await openDB(MESSAGES_PREFIX + userId, 1, {
    upgrade(created) {
      for (const table of tables) created.createObjectStore(table)
    },
    // Somebody logs out, here or in another window.
    blocking: (_current, _blocked, event) => (event.target as IDBDatabase).close(),
  })
  // Another account can have the same id: on another gateway, or after the first one was closed.
  const account = getItem<string>('loginName')
  if (account && account !== (await db.get('meta', 'account'))) {
    await Promise.all(tables.map(table => db.clear(table)))
    await db.put('meta', account, 'account')
  }
  return db
}

export async function openVault(userId: string): Promise<Vault> {
  const db = await openDatabase(userId).catch(() => undefined)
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
  (await indexedDB.databases()).flatMap(({ name }) => (name?.startsWith(MESSAGES_PREFIX) ? name : []))

/** Deletes what the phone keeps, but for the stored user: another tab has signed him in, or his login has expired. */
export async function clearVaults() {
  const all = await listNames().catch(() => [])
  const names = all.filter(name => name !== MESSAGES_PREFIX + getItem('userId'))
  await Promise.all(
    // Another window may hold on to one for a moment; nobody waits for that.
    names.map(name => new Promise(done => void deleteDB(name, { blocked: done }).then(done, done))),
  )
}
