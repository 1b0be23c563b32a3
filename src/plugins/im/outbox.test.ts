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

test('a picture waits for a line only while nothing is heard of it', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const shown: unknown[] = []
  let report!: TimProgress
  let finish!: () => void
  const kept = new Map<unknown, unknown>()
  const outbox = await openOutbox({
    name: 'test',
    vault: {
      get: async () => undefined,
      all: async () => [],
      async write(changes) {
        for (const [, key, value] of changes)
          if (value) kept.set(key, value)
          else kept.delete(key)
        return true
      },
    },
    call: (async () => ({
      code: TimCode.ok,
      msg: { ...picture, msgId: 'm1', createMessageId: 'c1', status: MessageStatus.sent },
    })) as never,
    upload: (_message, _files, onProgress) => {
      report = onProgress
      return new Promise(resolve => (finish = () => resolve({})))
    },
    findOriginal: () => undefined,
    onChanged: ({ status, progress }) => shown.push([status, progress]),
    onSent: (_message, record) => shown.push(record.msgId),
    onDeleted: () => undefined,
    onRestored: () => undefined,
  })
  outbox.setReady(true)
  const { sending, waiting } = MessageStatus
  const path = keepTemporary(new File(['x'], 'x.jpg'))
  const sent = outbox.add({ ...picture, imageElem: { path, imageList: [] } }, LIN)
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
  await vi.advanceTimersByTimeAsync(9000)
  expect(outbox.of('c2c_2')).toMatchObject([{ status: waiting, progress: undefined }])
  report({ progress: 25 })
  expect(outbox.of('c2c_2')).toMatchObject([{ status: sending, progress: 25 }])
  expect([...kept.keys()]).toEqual(['c1', 'files c1'])
  finish()
  expect(await sent).toMatchObject({ code: 0 })
  expect([...kept.keys()], 'its file goes, too').toEqual([])
  expect(shown.at(-1)).toBe('m1')
  expect(outbox.of('c2c_2')).toEqual([])
})
