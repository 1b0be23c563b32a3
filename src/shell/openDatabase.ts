/** A database of the phone, as the app uses it: it may never answer, or die while the app lives on. */
import { openDB, type IDBPDatabase, type IDBPObjectStore } from 'idb'
import { watchSession } from './sessionEnd'
import { dropSpares, hasSpares, keepSpares, takeSpares, type Entry } from './spares'
import { startAnewSoon } from './startAnew'

/** Without a value it deletes the key, or a range of them; without a key it clears the table. */
export type Change<Table extends string> = [table: Table, key?: string | IDBKeyRange, value?: unknown]

export interface Database<Table extends string> {
  get<T>(table: Table, key: string): Promise<T | undefined>
  all<T>(table: Table): Promise<T[]>
  /** One transaction; writes keep the order of the calls. False when the database has not taken it. */
  write(changes: Change<Table>[]): Promise<boolean>
}

const OPEN_STEPS = 30

/** Some three seconds, in steps: a phone that wakes up finds one long wait over before anything could answer. */
async function losePatience(isOver = () => false): Promise<undefined> {
  for (let step = 0; step < OPEN_STEPS && !isOver(); step++)
    await new Promise(resolve => setTimeout(resolve, 100))
}

async function commit(db: IDBPDatabase, changes: Change<string>[]) {
  if (!changes.length) return
  const transaction = db.transaction([...new Set(changes.map(([table]) => table))], 'readwrite')
  const steps = changes.map(([name, key, value]) => {
    const table = transaction.objectStore(name)
    if (key === undefined) return table.clear()
    return value === undefined ? table.delete(key) : table.put(value, key)
  })
  await Promise.all([...steps, transaction.done])
}

type Question<Answer> = (table: IDBPObjectStore) => Promise<Answer>

async function ask<Answer>(db: IDBPDatabase | undefined, table: string, question: Question<Answer>) {
  if (!db) throw new Error('no database')
  const transaction = db.transaction(table)
  // Its end must be awaited, too: it fails when the database dies.
  const answers = Promise.all([question(transaction.store), transaction.done])
  let isOver = false
  // A sleeping tab may hold the database, and then no answer comes.
  const found = await Promise.race([answers, losePatience(() => isOver)]).finally(() => (isOver = true))
  if (!found) throw new Error('no answer')
  return found[0]
}

/** The last question got no answer in time: later ones give up at once, until the databases answer again. */
let isSilent = false

/** Whether anything is kept under this name. Opening the database to see would create it. */
export async function hasDatabase(name: string) {
  if (hasSpares(name)) return true
  const wasSilent = isSilent
  const listing = indexedDB.databases().finally(() => (isSilent = false))
  const all = await Promise.race([listing, losePatience(() => isSilent)])
  if (!wasSilent) isSilent = !all
  return Boolean(all?.some(database => database.name === name))
}

/**
 * The `entered` tables hold what the user has written, and nobody else has. They are in memory, too; what the database
 * does not take of them goes to the spares.
 */
export async function openDatabase<Table extends string>(
  name: string,
  tables: readonly Table[],
  entered: readonly Table[],
): Promise<Database<Table>> {
  const hasEnded = watchSession()
  let isDeleted = false
  const held = new Map<string, Map<string, unknown>>(entered.map(table => [table, new Map()]))

  async function connect() {
    const opened = await openDB(name, 1, {
      upgrade: created => tables.forEach(table => created.createObjectStore(table)),
      // A logout, here or in another window, wants to delete the database.
      blocking(_current, _next, event) {
        isDeleted = true
        ;(event.target as IDBDatabase).close()
      },
      // iOS ends what holds the databases while the app sleeps. They are dead until the page is loaded anew.
      terminated: startAnewSoon,
    })
    const spares = takeSpares(name)
    await commit(opened, spares.entries as Change<string>[])
    spares.drop()
    for (const [table, entries] of held) {
      const [keys, values] = await ask(opened, table, kept => Promise.all([kept.getAllKeys(), kept.getAll()]))
      keys.forEach((key, place) => entries.set(String(key), values[place]))
    }
    return opened
  }

  /** Answers what has changed, key by key. */
  function hold([table, key, value]: Change<Table>): Entry[] {
    const entries = held.get(table)
    if (!entries) return []
    const isMeant = (other: string) =>
      key === undefined || (typeof key === 'string' ? key === other : key.includes(other))
    const gone = [...entries.keys()].filter(isMeant)
    for (const other of gone) entries.delete(other)
    if (value === undefined) return gone.map(other => [table, other])
    entries.set(String(key), value)
    return [[table, String(key), value]]
  }

  const connecting = connect().catch(() => undefined)
  const db = await Promise.race([connecting, losePatience()])
  // Left open, it would stand in the way of the logout.
  if (!db) void connecting.then(late => late?.close())

  // Without a database (a private window, one that never answers) the app works from memory.
  return {
    get: <T>(table: Table, key: string) =>
      ask<T>(db, table, kept => kept.get(key)).catch(() => held.get(table)?.get(key) as T | undefined),
    all: <T>(table: Table) =>
      ask<T[]>(db, table, kept => kept.getAll()).catch(() => [...(held.get(table)?.values() ?? [])] as T[]),
    async write(changes) {
      const entries = changes.flatMap(hold)
      if (isDeleted) return false
      try {
        if (!db) throw new Error('no database')
        await commit(db, changes)
        dropSpares(name, entries)
        return true
      } catch (error) {
        console.warn('not kept in the database', name.replace(/\d+/, ''), (error as Error).name)
        if (!hasEnded() && !isDeleted) keepSpares(name, entries)
        return false
      }
    },
  }
}
