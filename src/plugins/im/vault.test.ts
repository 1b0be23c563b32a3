import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { forgetDatabases } from '@/shell/databases'
import { clearStorage, setItem } from '@/shell/storage'
import { openVault } from './vault'

const chat = ['conversations', 'c2c_1', '林晓燕'] as const
async function keep(userId: string, account: string) {
  clearStorage()
  setItem('loginName', account)
  await (await openVault(userId)).write([['outbox', 'a', '还没发出'], [...chat]])
}
const read = async (userId: string) => {
  const vault = await openVault(userId)
  return [...(await vault.all('outbox')), ...(await vault.all('conversations'))]
}

test('another account with the same id finds nothing of the first', async () => {
  await keep('20012', '13900000001')
  expect(await read('20012')).toEqual(['还没发出', '林晓燕'])
  setItem('loginName', '13900000002')
  expect(await read('20012')).toEqual([])
})

test('a session that ends leaves nothing, and to a user whose login has expired what he has not sent', async () => {
  await keep('20001', '13900000001')
  await keep('20002', '13900000002')
  setItem('userId', '20002')
  setItem('access_token', 'of another tab')
  await forgetDatabases()
  expect([await read('20001'), await read('20002')]).toEqual([[], ['还没发出', '林晓燕']])

  setItem('access_token', '')
  await forgetDatabases()
  expect(await read('20002')).toEqual(['还没发出'])
})
