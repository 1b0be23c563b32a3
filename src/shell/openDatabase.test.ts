import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hasDatabase, openDatabase } from './openDatabase'
import { endSession } from './sessionEnd'
import { areSafe, takeSpares } from './spares'
import { clearStorage } from './storage'

const open = () => openDatabase('im-1', ['sent', 'unsent'], ['unsent'])

beforeEach(() => {
  clearStorage()
  vi.stubGlobal('indexedDB', new IDBFactory())
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
})
afterEach(() => void vi.restoreAllMocks())

/** As iOS does while the app sleeps: what was written stays, and each later use is refused. */
function endDatabases() {
  const refuse = () => {
    throw new DOMException('gone', 'InvalidStateError')
  }
  const dying = [vi.spyOn(IDBDatabase.prototype, 'transaction'), vi.spyOn(IDBFactory.prototype, 'open')]
  for (const method of dying) method.mockImplementation(refuse)
  return () => dying.forEach(method => method.mockRestore())
}

test('what is entered after the databases have died is there after the next start, files too', async () => {
  const before = await open()
  await before.write([
    ['unsent', 'a', '早'],
    ['unsent', 'b', '晚'],
    ['sent', 'x', '旧'],
  ])
  const startAnew = endDatabases()
  const photo = new File(['牛腱'], 'beef.jpg', { type: 'image/jpeg' })
  await before.write([['unsent', 'c 1', { text: '看货', photo }]])
  await before.write([
    ['unsent', 'a', '早上好'],
    ['unsent', 'b'],
    ['sent', 'x', '新'],
  ])
  expect(await before.all('unsent')).toHaveLength(2)
  await vi.waitFor(() => expect(localStorage).toHaveLength(3))
  const spares = new Map(takeSpares('im-1').entries.map(([, key, value]) => [key, value]))
  const { photo: kept } = spares.get('c 1') as { photo: File }
  expect([kept.name, kept.type, await kept.text()]).toEqual(['beef.jpg', 'image/jpeg', '牛腱'])

  startAnew()
  for (let start = 0; start < 2; start++) {
    const after = await open()
    const keys = [
      ['unsent', 'a'],
      ['unsent', 'b'],
      ['sent', 'x'],
    ] as const
    expect(await Promise.all(keys.map(([table, key]) => after.get(table, key)))).toEqual([
      '早上好',
      undefined,
      '旧',
    ])
    expect(await after.get('unsent', 'c 1')).toMatchObject({ text: '看货' })
    expect(localStorage).toHaveLength(0)
  }
})

test('a database that is dead when it is opened loses nothing either', async () => {
  const startAnew = endDatabases()
  await (await open()).write([['unsent', 'a', '早']])
  await vi.waitFor(() => expect(localStorage).toHaveLength(1))
  startAnew()
  expect(await (await open()).get('unsent', 'a')).toBe('早')
})

test('the newest value is the one that is kept', async () => {
  const database = await open()
  const photo = { photo: new File(['牛腱'], 'beef.jpg') }
  const startAnew = endDatabases()
  // A photo takes its time to be read.
  await database.write([['unsent', 'a', photo]])
  await database.write([['unsent', 'a', '早']])
  await database.write([['unsent', 'b', photo]])
  expect(areSafe(), 'nobody closes the page now').toBe(false)
  startAnew()
  // The phone has room again, say.
  await database.write([['unsent', 'b', '晚']])
  await vi.waitFor(() => expect(areSafe()).toBe(true))
  await new Promise(resolve => setTimeout(resolve, 20))
  const after = await open()
  expect([await after.get('unsent', 'a'), await after.get('unsent', 'b')]).toEqual(['早', '晚'])
})

test('after the logout nothing more is kept', async () => {
  const database = await open()
  endDatabases()
  // A photo is still being read then.
  await database.write([['unsent', 'b', { photo: new File(['牛腱'], 'beef.jpg') }]])
  await endSession()
  await database.write([['unsent', 'a', '早']])
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(localStorage).toHaveLength(0)
})

test('without an answer from the database the app goes on from memory', async () => {
  vi.useFakeTimers()
  vi.spyOn(indexedDB, 'open').mockReturnValue({ addEventListener() {} } as never)
  const opening = open()
  await vi.advanceTimersByTimeAsync(3100)
  vi.useRealTimers()
  const database = await opening
  await database.write([['unsent', 'a', '早']])
  expect([await database.get('unsent', 'a'), await database.all('sent')]).toEqual(['早', []])
})

test('a phone that says nothing of its databases holds up one question, until it speaks again', async () => {
  await open()
  vi.useFakeTimers()
  const list = vi.spyOn(indexedDB, 'databases').mockReturnValue(new Promise(() => {}))
  const ask = async (ms: number) => {
    const answer = hasDatabase('im-1')
    await vi.advanceTimersByTimeAsync(ms)
    return Promise.race([answer, 'waiting'])
  }
  expect([await ask(1000), await ask(2100), await ask(0)]).toEqual(['waiting', false, false])
  vi.useRealTimers()
  list.mockRestore()
  await hasDatabase('im-1')
  await vi.waitFor(async () => expect(await hasDatabase('im-1')).toBe(true))
})
