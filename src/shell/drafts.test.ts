/**
 * Two windows of the app on one phone, which ends them, puts its databases to sleep and runs out of room: each form finds
 * what one like it has left, the newest of it, once. `STORIES=5000` plays more of them.
 */
import 'fake-indexeddb/auto'
import fc from 'fast-check'
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, it, vi } from 'vitest'
import { storiesOf } from '../../testing/stories'
import { clearStorage, setItem } from './storage'

const step = fc.record({
  deed: fc.constantFrom(
    'type',
    'type',
    'type',
    'type',
    'leave',
    'end',
    'end',
    'sleep',
    'full',
    'room',
    'move',
  ),
  place: fc.constantFrom(0, 1),
  subject: fc.constantFrom('beef', 'lamb'),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never

const settled = () => new Promise(resolve => setTimeout(resolve))

let hasRoom = true
const { put } = IDBObjectStore.prototype
beforeEach(() => {
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, ...row) {
    if (hasRoom) return put.apply(this, row)
    throw new DOMException('full', 'QuotaExceededError')
  })
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
})

/** What all windows share. */
function startPhone() {
  hasRoom = true
  clearStorage()
  setItem('userId', '20001')
  setItem('groupId', 'ours')
  const disk = new IDBFactory()
  const locks = new Map<string, object>()
  return { disk, locks }
}

/** The app after a start. */
async function openWindow({ disk, locks }: ReturnType<typeof startPhone>) {
  vi.resetModules()
  const { openDraft } = await import('./drafts')
  const own = {}
  const connections: IDBDatabase[] = []
  let isAsleep = false
  const indexedDB = {
    databases: () => disk.databases(),
    open(...which: [string, number]) {
      if (isAsleep) throw new DOMException('gone', 'InvalidStateError')
      const request = disk.open(...which)
      request.addEventListener('success', () => connections.push(request.result))
      return request
    },
  }
  function request(name: string, ...[options, work = options]: (object | (() => Promise<void>))[]) {
    if (work !== options && locks.has(name)) return
    locks.set(name, own)
    void (work as () => Promise<void>)().then(() => locks.delete(name))
  }
  const query = async () => ({ held: [...locks.keys()].map(name => ({ name })) })
  const forms = new Map<string, { draft: ReturnType<typeof openDraft>; text: string }>()
  return {
    forms,
    /** The code that runs next is this window's. */
    enter() {
      vi.stubGlobal('indexedDB', indexedDB)
      vi.stubGlobal('navigator', { locks: { request, query } })
    },
    async open(subject: string) {
      const draft = openDraft('/pages/information/archives/product/goods/form', { subject })
      const [text = ''] = (!isAsleep && (await draft.take<string[]>())?.[0]) || []
      forms.set(subject, { draft, text })
      return text
    },
    isAsleep: () => isAsleep,
    sleep() {
      isAsleep = true
      for (const connection of connections) connection.close()
    },
    end: () => [...locks].forEach(([name, holder]) => holder === own && locks.delete(name)),
  }
}

async function play(steps: Step[]) {
  const phone = startPhone()
  const windows: (Awaited<ReturnType<typeof openWindow>> | undefined)[] = []
  const left: Record<string, string[]> = {}
  let [count, company] = [0, 'ours']
  const leftOf = (subject: string) => (left[`${company} ${subject}`] ??= [])

  async function enter(place: number) {
    const window = (windows[place] ??= await openWindow(phone))
    window.enter()
    return window
  }

  function end(place: number) {
    for (const [subject, { text }] of windows[place]?.forms ?? []) if (text) leftOf(subject).push(text)
    windows[place]?.end()
    windows[place] = undefined
  }

  async function perform({ deed, place, subject }: Step) {
    if (deed === 'end') return end(place)
    if (deed === 'move') {
      for (const each of [0, 1]) end(each)
      setItem('groupId', (company = company === 'ours' ? 'theirs' : 'ours'))
      return
    }
    if (deed === 'full' || deed === 'room') return void (hasRoom = deed === 'room')
    // Phones that end the databases have one window of the app.
    const sleeper = windows.findIndex(window => window?.isAsleep())
    const window = await enter(sleeper < 0 ? place : sleeper)
    if (deed === 'sleep') {
      end(1 - windows.indexOf(window))
      return window.sleep()
    }
    if (!window.forms.has(subject)) {
      const found = await window.open(subject)
      if (found) expect(leftOf(subject), 'it is one that was left').toContain(found)
      left[`${company} ${subject}`] = leftOf(subject).filter(text => text !== found)
    }
    const form = window.forms.get(subject)!
    if (deed === 'leave') {
      await form.draft.drop()
      form.draft.close()
      window.forms.delete(subject)
    } else await form.draft.keep([(form.text = `${subject} ${++count}`)], '')
  }

  for (const one of steps) {
    await perform(one)
    await settled()
  }
  for (const place of [0, 1]) end(place)
  hasRoom = true
  for (const [owner, texts] of Object.entries(left)) {
    const [group, subject = ''] = owner.split(' ')
    setItem('groupId', group)
    const window = await enter(0)
    const found: string[] = []
    for (let text = await window.open(subject); text; text = await window.open(subject)) found.push(text)
    expect(found.sort(), 'nothing is lost, and nothing old comes back').toEqual(texts.sort())
  }
}

it.each([
  ['stays open there', false, ''],
  ['leaves its draft to a tab that has gone on with it', true, 'beef 2'],
])('a form that Safari gives back %s', async (_, isContinued, found) => {
  const phone = startPhone()
  const [first, second, third] = [await openWindow(phone), await openWindow(phone), await openWindow(phone)]
  const typeIn = async (window: typeof first, text: string) => {
    window.enter()
    await window.open('beef')
    const { draft } = window.forms.get('beef')!
    await draft.keep([text], '')
    return draft
  }
  await typeIn(first, 'beef 1')
  // Its locks go with the page.
  first.end()
  if (isContinued) (await typeIn(second, 'beef 2')).close()
  first.enter()
  dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  for (let turn = 0; turn < 20; turn++) await settled()
  third.enter()
  expect(await third.open('beef')).toBe(found)
})

it('what was typed is found by the next form like it, the newest, and once', { timeout: 0 }, () =>
  fc.assert(fc.asyncProperty(fc.array(step, { maxLength: 12 }), play), storiesOf(100)),
)
