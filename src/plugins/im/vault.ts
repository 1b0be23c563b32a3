/** The storage of messaging on the phone: one database for each user. */
import { ACCOUNT, MESSAGES_PREFIX, UNSENT_TABLES } from '@/shell/databases'
import { openDatabase, type Change as ChangeOf, type Database } from '@/shell/openDatabase'
import { getItem } from '@/shell/storage'

const tables = ['meta', 'conversations', 'histories', 'outbox'] as const
type Table = (typeof tables)[number]

export type Change = ChangeOf<Table>
export type Vault = Database<Table>

/** Enough to tell accounts apart, and too little to tell a phone number. */
const markOf = (account: string) =>
  Array.from(account).reduce((sum, char) => (sum * 31 + char.charCodeAt(0)) % 9973, 7)

export async function openVault(userId: string): Promise<Vault> {
  const vault = await openDatabase(MESSAGES_PREFIX + userId, tables, UNSENT_TABLES)
  // Another account can have the same id: on another gateway, or after the first one was closed.
  const account = getItem<string>('loginName')
  const known = await vault.get('meta', ACCOUNT)
  if (!account || known === markOf(account)) return vault
  // A new database has none.
  const changes: Change[] = known === undefined ? [] : tables.map(table => [table])
  await vault.write([...changes, ['meta', ACCOUNT, markOf(account)]])
  return vault
}
