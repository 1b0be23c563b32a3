import { openDB, type IDBPDatabase } from 'idb'

/** Opens a database of named stores. It closes itself when `forgetDatabases` deletes it, and opens anew at the next call. */
export function openStores(name: string, ...stores: string[]) {
  let opened: Promise<IDBPDatabase> | undefined
  return () =>
    (opened ??= openDB(name, 1, {
      upgrade: created => stores.forEach(store => created.createObjectStore(store)),
      blocking: (_current, _next, event) => {
        opened = undefined
        ;(event.target as IDBDatabase).close()
      },
      terminated: () => (opened = undefined),
    }))
}
