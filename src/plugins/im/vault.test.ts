import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { clearStorage, setItem } from '@/shell/storage'
import { clearVaults, openVault } from './vault'

const keepUnsent = async (userId: string) => (await openVault(userId)).write([['outbox', 'a', '还没发出']])
const readUnsent = async (userId: string) => (await openVault(userId)).all('outbox')

test('another account with the same id finds nothing of the first', async () => {
  setItem('loginName', '13900000001')
  await keepUnsent('20012')
  expect(await readUnsent('20012')).toEqual(['还没发出'])
  setItem('loginName', '13900000002')
  expect(await readUnsent('20012')).toEqual([])
})

test('a session that ends spares the user whom another tab has signed in', async () => {
  clearStorage()
  await keepUnsent('20001')
  await keepUnsent('20002')
  setItem('userId', '20002')
  await clearVaults()
  expect([await readUnsent('20001'), await readUnsent('20002')]).toEqual([[], ['还没发出']])
})
