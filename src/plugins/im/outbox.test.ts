/*
 * Drives an outbox through a fake vault, service call and upload, each test holding back the
 * answers it wants to delay. Results are read from three sides: what the outbox reports through
 * its hooks, what it lists for a chat, and which keys remain in the vault. Time is faked, so waits
 * of seconds or days pass at once.
 */
import { BroadcastChannel } from 'node:worker_threads'
import { expect, onTestFinished, test, vi } from 'vitest'
import { keepTemporary } from '@/shell/files'
import { ElemType, MessageStatus, TimCode, type CreatedMessage, type TimProgress } from './types'
import { openOutbox } from './outbox'

const picture: CreatedMessage = {
  msgId: 'c1',
  createMessageId: 'c1',
  elemType: ElemType.image,
  imageElem: { path: '', imageList: [] },
  status: MessageStatus.sending,
  time: 100,
  sender: '1',
  userName: '',
  friendRemark: '',
  userAvatar: '',
  isSelf: true,
}
const LIN = { userId: '2' }

const { sending, waiting, failed } = MessageStatus

/**
 * Fake timers are installed before the outbox opens, so that timers it starts run on the fake
 * clock. The vault begins empty, and shown collects status changes and sent ids in one list, which
 * keeps their order.
 */
async function open(hooks: Pick<Parameters<typeof openOutbox>[0], 'call' | 'upload'>) {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const shown: unknown[] = []
  const kept = new Map<unknown, unknown>()
  const outbox = await openOutbox({
    ...hooks,
    name: 'test',
    vault: {
      get: async () => undefined,
      all: async () => [],
      async write(changes) {
        // A change without a value is a deletion, so kept holds just the keys that still exist.
        for (const [, key, value] of changes)
          if (value) kept.set(key, value)
          else kept.delete(key)
        return true
      },
    },
    findOriginal: () => undefined,
    onChanged: ({ status, progress }) => shown.push([status, progress]),
    onSent: (_message, record) => shown.push(record.msgId),
    onDeleted: () => undefined,
    onRestored: () => undefined,
  })
  outbox.setReady(true)
  return { outbox, shown, kept }
}

test('a picture waits for a line only while nothing is heard of it', async () => {
  // The upload hands its progress callback and its ending to the test, which then decides when
  // something is heard.
  let report!: TimProgress
  let finish!: () => void
  const { outbox, shown, kept } = await open({
    call: (async () => ({
      code: TimCode.ok,
      msg: { ...picture, msgId: 'm1', createMessageId: 'c1', status: MessageStatus.sent },
    })) as never,
    upload: (_message, _files, onProgress) => {
      report = onProgress
      return new Promise(resolve => (finish = () => resolve({})))
    },
  })
  const path = keepTemporary(new File(['x'], 'x.jpg'))
  const sent = outbox.add({ ...picture, imageElem: { path, imageList: [] } }, LIN)
  // Ten seconds pass in all, but never more than five without a report, so the status stays at
  // sending.
  await vi.advanceTimersByTimeAsync(5000)
  report({ progress: 12 })
  await vi.advanceTimersByTimeAsync(5000)
  report({ progress: 24 })
  expect(shown).toEqual([
    [sending, undefined],
    [sending, 12],
    [sending, 24],
  ])
  // Somebody opens the chat meanwhile.
  expect(outbox.of('c2c_2')).toMatchObject([{ status: sending, progress: 24 }])
  // Nine seconds of silence are enough: the picture turns to waiting and its progress of 24 is
  // dropped. The next report brings it back to sending.
  await vi.advanceTimersByTimeAsync(9000)
  expect(outbox.of('c2c_2')).toMatchObject([{ status: waiting, progress: undefined }])
  report({ progress: 25 })
  expect(outbox.of('c2c_2')).toMatchObject([{ status: sending, progress: 25 }])
  // The message and its file lie under separate keys, and both must be gone after sending.
  expect([...kept.keys()]).toEqual(['c1', 'files c1'])
  finish()
  expect(await sent).toMatchObject({ code: 0 })
  expect([...kept.keys()], 'its file goes, too').toEqual([])
  expect(shown.at(-1)).toBe('m1')
  expect(outbox.of('c2c_2')).toEqual([])
})

test('a picture that is deleted before it was sent leaves no file on the phone', async () => {
  // Neither promise ever settles, so the message is still unsent when it is removed.
  const never = () => new Promise<never>(() => {})
  const { outbox, kept } = await open({ call: never, upload: never })
  const path = keepTemporary(new File(['x'], 'x.jpg'))
  void outbox.add({ ...picture, imageElem: { path, imageList: [] } }, LIN)
  // The file is written some time after add returns; removing earlier would not show that a stored
  // file is deleted.
  await vi.waitFor(() => expect([...kept.keys()]).toContain('files c1'))
  outbox.remove('c1')
  expect([...kept.keys()]).not.toContain('files c1')
})

test('what is deleted in one window is taken back by another, which did not know of it', async () => {
  vi.stubGlobal('BroadcastChannel', BroadcastChannel)
  const said = vi.fn(async () => ({ code: TimCode.ok }))
  const other = await open({ call: said as never, upload: undefined })
  // Both outboxes open under the same name. This one's call never answers, so a withdrawal seen in
  // said can only come from the other.
  const { outbox } = await open({ call: () => new Promise<never>(() => {}), upload: undefined })
  onTestFinished(() => [outbox, other.outbox].forEach(({ close }) => close()))
  void outbox.add({ ...picture, elemType: ElemType.text, imageElem: undefined }, LIN)
  outbox.remove('c1')
  // Messages between channels arrive through the real event loop, so the wait below uses real
  // time.
  vi.useRealTimers()
  await vi.waitFor(() =>
    expect(said).toHaveBeenCalledWith('withdraw', { createMessageId: 'c1', target: LIN }, expect.anything()),
  )
})

test('what a phone was preparing when it fell asleep for a week does not leave any more', async () => {
  let isWanted!: () => boolean
  const call = (_op: unknown, _args: unknown, options: { isWanted: () => boolean }) => {
    ;({ isWanted } = options)
    return new Promise(() => {})
  }
  const { outbox } = await open({ call: call as never, upload: undefined })
  void outbox.add(
    { ...picture, elemType: ElemType.text, imageElem: undefined, textElem: { msg: '52块' } },
    LIN,
  )
  expect(isWanted()).toBe(true)
  // Moves the clock by eight days without firing a timer. The next check therefore passes only if
  // isWanted reads the time itself; the second after it lets timers run, and then the message is
  // listed as failed.
  vi.setSystemTime(Date.now() + 8 * 24 * 3600 * 1000)
  expect(isWanted(), 'before the phone has looked at its clock').toBe(false)
  await vi.advanceTimersByTimeAsync(1000)
  expect(isWanted()).toBe(false)
  expect(outbox.of('c2c_2')).toMatchObject([{ status: failed }])
})
