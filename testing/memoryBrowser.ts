/** A browser in memory, for tests: what it keeps on the phone, and how its windows hear of each other. */
import type { Change, Vault } from '@/plugins/im/vault'

/** So long a phone needs to keep something. */
export const DISK_MS = 20

interface Tab {
  visit: () => void
}

export function createBrowser(now: () => number) {
  let journal: [at: number, changes: Change[]][] = []
  let rows = new Map<string, unknown>()
  // What waits must be plain text: only files stand beside it.
  const copy = (value: unknown): unknown =>
    Object.hasOwn(Object(value), 'file') ? value : value && JSON.parse(JSON.stringify(value))
  const isIn = (name: string, table: string, key?: unknown) =>
    key === undefined ? name.startsWith(`${table}/`) : name === `${table}/${key}`
  function take(changes: Change[]) {
    for (const [table, key, value] of changes)
      if (value !== undefined) rows.set(`${table}/${key}`, value)
      else for (const name of rows.keys()) if (isIn(name, table, key)) rows.delete(name)
  }
  const vault: Vault = {
    get: async (table, key) => copy(rows.get(`${table}/${key}`)) as never,
    // A database answers in the order of its keys.
    all: async table =>
      [...rows.keys()]
        .sort()
        .filter(name => isIn(name, table))
        .map(name => copy(rows.get(name))) as never,
    async write(changes) {
      // What the user has written finds room in the small storage.
      const taken = changes
        .filter(([table]) => !browser.isFull || table === 'outbox')
        .map(([table, key, value]): Change => [table, key, copy(value)])
      journal.push([now(), taken])
      take(taken)
      return !browser.isFull
    },
  }
  const browser = {
    vault,
    isFull: false,
    channels: new Set<Channel>(),
    newestTab: undefined as Tab | undefined,
    onlineTab: undefined as Tab | undefined,
    /** What was still being written is lost. */
    die() {
      journal = journal.filter(([at]) => at <= now() - DISK_MS)
      rows = new Map()
      for (const [, changes] of journal) take(changes)
    },
    forget() {
      journal = []
      rows = new Map()
    },
  }
  return browser
}
export type Browser = ReturnType<typeof createBrowser>

/** The one in which the app is opened. */
let current: Browser
export const openIn = (browser: Browser) => void (current = browser)

/** In place of `BroadcastChannel`. */
export class Channel extends EventTarget {
  private readonly all = current.channels
  constructor() {
    super()
    this.all.add(this)
  }
  postMessage(data: unknown) {
    for (const other of this.all)
      if (other !== this) queueMicrotask(() => other.dispatchEvent(new MessageEvent('message', { data })))
  }
  close() {
    this.all.delete(this)
  }
}

/** In place of `vault.ts`. */
export const openVault = async () => current.vault

/** In place of `tencent/tabs.ts`: the vendor's service lets one page of an account be online. */
export function openTab() {
  const browser = current
  const tab: Tab = (browser.newestTab = { visit: () => {} })
  return {
    takeOver: () => (browser.onlineTab = tab),
    isOtherOnline: () => browser.onlineTab !== tab,
    whenVisited: () => new Promise<void>(resolve => (tab.visit = resolve)),
  }
}
