/**
 * One user with two windows of the app, forms of the same record open in both, a phone that ends them, has no room, and
 * is asked at each start whether to go on: nothing typed is lost, and no record is written twice.
 */
import 'fake-indexeddb/auto'
import { setImmediate } from 'node:timers'
import fc from 'fast-check'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storiesOf } from '@/utils/testing'
import { setItem } from '@/utils/storage'

interface Thing {
  id?: string
  version?: number
  name: string
  memo: string
}
type Target = 'new' | 'old'

const chances = {
  type: 6,
  save: 4,
  open: 4,
  leave: 1,
  end: 3,
  endAll: 1,
  hide: 1,
  full: 1,
  noSpares: 1,
  room: 1,
  clock: 1,
}
type Deed = keyof typeof chances
const step = fc.record({
  deed: fc.constantFrom(
    ...Object.entries(chances).flatMap(([name, times]) => Array<Deed>(times).fill(name as Deed)),
  ),
  window: fc.constantFrom(0, 0, 1),
  target: fc.constantFrom<Target>('new', 'old'),
  field: fc.constantFrom('name' as const, 'memo' as const),
  fate: fc.constantFrom('ok', 'ok', 'refused', 'lostBefore', 'lostAfter', 'endedBefore', 'endedAfter'),
  isRead: fc.boolean(),
  agrees: fc.boolean(),
  /** To the question of a start. */
  choice: fc.constantFrom(0, 0, 0, -1, -2),
  pause: fc.constantFrom(0, 100, 700, 3000, 3000),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never

interface Word {
  text: string
  field: 'name' | 'memo'
  /** Since when the phone has had time to keep it. */
  at: number
}
interface Open {
  target: Target
  form: any
  unmount: () => void
  words: Word[]
  /** Of its lineage: what it has saved is one record. */
  hasAgreed: boolean
}
interface Win {
  number: number
  isDead: boolean
  forms: Open[]
  how: Step
  modules: any
}

let clock = 0
const world = {
  tables: new Map<string, unknown>(),
  spares: new Map<string, unknown>(),
  hasRoom: true,
  hasSpares: true,
  books: [] as Thing[],
  locks: new Map<string, number>(),
  windows: [] as (Win | undefined)[],
  count: 0,
  /** What was typed, and neither saved nor given up. */
  words: [] as Word[],
  /** Given up, or replaced by the user. */
  isFree: new Set<string>(),
  log: [] as string[],
}

async function settle() {
  for (let turn = 0; turn < 8; turn++) await new Promise(resolve => setImmediate(resolve))
}
async function pass(ms: number) {
  await settle()
  const steps = Math.min(ms, 30)
  for (let done = 0; done < steps; done++) {
    vi.advanceTimersByTime(ms / steps)
    await settle()
  }
  clock += ms
}

const copy = (value: unknown) => JSON.parse(JSON.stringify(value))

function databaseOf(win: Win) {
  const read = (table: string) =>
    [...world.tables].filter(([key]) => key.startsWith(`${table}/`)).map(([, value]) => copy(value))
  const after = () => settleOnce()
  const settleOnce = () => new Promise(resolve => setImmediate(resolve))
  return {
    hasDatabase: async () => world.tables.size > 0 || world.spares.size > 0,
    async openDatabase() {
      for (const [key, value] of world.spares) {
        if (value === undefined) world.tables.delete(key)
        else world.tables.set(key, value)
      }
      world.spares.clear()
      return {
        async get(table: string, key: string) {
          await after()
          return copy(world.tables.get(`${table}/${key}`) ?? null) ?? undefined
        },
        async all(table: string) {
          await after()
          return read(table)
        },
        async write(changes: [string, any, unknown][]) {
          await after()
          if (win.isDead) return
          for (const [table, key, value] of changes) {
            if (typeof key !== 'string') continue
            const name = `${table}/${key}`
            if (world.hasRoom || value === undefined) {
              if (value === undefined) world.tables.delete(name)
              else world.tables.set(name, copy(value))
              world.spares.delete(name)
            } else if (world.hasSpares) world.spares.set(name, value && copy(value))
          }
        },
      }
    },
  }
}

async function openWindow(place: number, how: Step) {
  const win: Win = { number: ++world.count, isDead: false, forms: [], how, modules: undefined }
  world.windows[place] = win
  vi.resetModules()
  vi.doMock('@/shell/openDatabase', () => databaseOf(win))
  vi.doMock('@/hooks/useConfirm', () => ({
    useConfirm:
      () =>
      async ({ title }: { title?: string }) => {
        world.log.push(`window ${place} asked ${title}: ${win.how.agrees}`)
        if (title === '可能已经保存' || title === '无法修改原记录')
          for (const open of win.forms) open.hasAgreed ||= win.how.agrees
        return win.how.agrees
      },
  }))
  const random = vi.spyOn(Math, 'random').mockReturnValue(win.number / 100_000)
  const [testing, { useForm }, drafts, { feedback }, { RequestFailure }] = await Promise.all([
    import('./testing'),
    import('./useForm'),
    import('@/shell/drafts'),
    import('@/shell/feedback'),
    import('@/api/http'),
  ])
  random.mockRestore()
  win.modules = { testing, useForm, drafts, feedback, RequestFailure }
  const offer = { isOpen: true }
  void drafts
    .offerDrafts((async (url: string) => {
      if (!win.isDead) await openForm(place, url.includes('id=') ? 'old' : 'new')
    }) as never)
    .finally(() => (offer.isOpen = false))
  await pass(50)
  const [modal] = feedback.modals
  if (modal) {
    world.log.push(`window ${place} offers ${modal.content} -> ${how.choice}`)
    if (how.choice === -1) {
      // Thrown away with his yes: all that no open window holds.
      const held = world.windows.flatMap(other =>
        other && !other.isDead ? other.forms.flatMap(({ words }) => words) : [],
      )
      for (const word of world.words) if (!held.includes(word)) free(word)
    }
    modal.answer(how.choice)
    for (let turn = 0; turn < 100 && offer.isOpen; turn++) await pass(100)
  }
  return win
}

const free = (word: Word) => world.isFree.add(word.text)

const answerOf = (result: unknown) => ({ code: 200, message: '', result })

async function openForm(place: number, target: Target) {
  const win = world.windows[place]!
  if (win.forms.some(open => open.target === target)) return
  const { testing, useForm, RequestFailure } = win.modules
  const never = new Promise<never>(() => {})
  const fail = () => {
    throw new RequestFailure(0, '网络连接不可用')
  }
  let open!: Open
  async function save(data: Thing) {
    const { fate } = win.how
    if (win.isDead) return never
    await new Promise(resolve => setTimeout(resolve, 100))
    if (fate === 'endedBefore') return (end(place), never)
    if (fate === 'lostBefore') return fail()
    if (fate === 'refused') return { code: 500, message: '服务繁忙', result: null }
    const accepted = write(copy(data), open)
    if (fate === 'endedAfter') return (end(place), never)
    if (fate === 'lostAfter') return fail()
    return accepted ? answerOf(null) : { code: 500, message: '数据已被他人修改', result: null }
  }
  const load = async () => {
    await new Promise(resolve => setTimeout(resolve, 50))
    if (!win.how.isRead && open) fail()
    const found = world.books.find(({ id }) => id === 'old')
    return answerOf(copy(found))
  }
  const [form, , app] = testing.onPage(
    () =>
      useForm({
        create: (): Thing => ({ name: '', memo: '' }),
        load: target === 'old' ? load : undefined,
        save,
        afterSave: () => void close(win, open),
      }),
    target === 'old' ? { id: 'old' } : {},
  )
  open = { target, form, unmount: () => app.unmount(), words: [], hasAgreed: false }
  win.forms.push(open)
  for (let turn = 0; turn < 60 && form.state === 'loading'; turn++) await pass(100)
  // What an earlier form has left.
  for (const word of world.words)
    if (!world.isFree.has(word.text) && form.data[word.field] === word.text) open.words.push(word)
  world.log.push(`window ${place} opens ${target}: ${JSON.stringify(form.data)}`)
}

function close(win: Win, open: Open) {
  win.forms = win.forms.filter(other => other !== open)
  open.unmount()
}

function write(data: Thing, open: Open) {
  const old = world.books.find(({ id }) => id === data.id)
  if (open.target === 'old') {
    if (!old || old.version !== data.version) return false
    // Replaced by the same user, who was shown it.
    for (const word of world.words)
      if (old[word.field] === word.text && data[word.field] !== word.text) free(word)
    Object.assign(old, data, { version: old.version! + 1 })
  } else {
    const twin = world.books.find(
      ({ name, memo }) => (name && name === data.name) || (memo && memo === data.memo),
    )
    if (twin) expect(open.hasAgreed, `a second record only when the user has agreed: ${data.name}`).toBe(true)
    world.books.push({ ...data, id: `n${++world.count}`, version: 1 })
  }
  return true
}

function end(place: number) {
  const win = world.windows[place]
  if (!win || win.isDead) return
  win.isDead = true
  for (const [name, holder] of world.locks) if (holder === win.number) world.locks.delete(name)
  // What the phone had no time to keep.
  for (const open of win.forms) for (const word of open.words) if (clock - word.at < 1000) free(word)
  if (!world.hasRoom && !world.hasSpares) for (const open of win.forms) open.words.forEach(free)
}

async function act(one: Step) {
  const { deed, window: place, target, field, pause } = one
  world.log.push(
    `${deed} window ${place} ${target} ${field} ${one.fate} read ${one.isRead} agrees ${one.agrees} pause ${pause}`,
  )
  let win = world.windows[place]
  if (!win || win.isDead) {
    if (['endAll', 'end', 'full', 'room', 'noSpares'].includes(deed) && !win) return
    win = await openWindow(place, one)
  }
  win.how = one
  const open = win.forms.find(other => other.target === target)
  const deeds: Record<Deed, () => unknown> = {
    async open() {
      await openForm(place, target)
    },
    async type() {
      if (!open) await openForm(place, target)
      const here = win.forms.find(other => other.target === target)
      if (!here || here.form.state !== 'ready' || here.form.isBusy) return
      const word = { text: `«${++world.count}»`, field, at: clock }
      // Typed over by himself.
      for (const older of here.words.filter(other => other.field === field)) free(older)
      here.words = [...here.words.filter(other => other.field !== field), word]
      world.words.push(word)
      here.form.data[field] = word.text
    },
    save: () => void open?.form.submit().catch(() => {}),
    leave() {
      if (!open || open.form.isBusy) return
      open.words.forEach(free)
      close(win, open)
    },
    end: () => end(place),
    endAll: () => [0, 1].forEach(end),
    hide() {
      const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
      document.dispatchEvent(new Event('visibilitychange'))
      hidden.mockRestore()
    },
    full: () => void (world.hasRoom = false),
    noSpares: () => void (world.hasSpares = false),
    room: () => void (world.hasRoom = world.hasSpares = true),
    clock: () => void vi.setSystemTime(Date.now() + (one.agrees ? -1 : 1) * 3_600_000),
  }
  await deeds[deed]()
  // A save ends first.
  await pass(deed === 'save' ? 2500 : pause)
}

async function play(steps: Step[]) {
  vi.setSystemTime(1_750_000_000_000)
  clock = 0
  Object.assign(world, {
    tables: new Map(),
    spares: new Map(),
    hasRoom: true,
    hasSpares: true,
    books: [{ id: 'old', version: 1, name: '旧', memo: '' }],
    locks: new Map(),
    windows: [],
    count: 0,
    words: [],
    isFree: new Set(),
    log: [],
  })
  setItem('userId', '20001')
  vi.stubGlobal('navigator', {
    onLine: true,
    userAgent: '',
    locks: {
      request: (name: string) =>
        void world.locks.set(name, Math.round(Number(name.split(' ').at(-1)) * 100_000)),
      query: async () => ({ held: [...world.locks.keys()].map(name => ({ name })) }),
    },
  })
  const calm: Step = {
    deed: 'open',
    window: 0,
    target: 'new',
    field: 'name',
    fate: 'ok',
    isRead: true,
    agrees: true,
    choice: 0,
    pause: 3000,
  }
  try {
    for (const one of steps) await act(one)
    await pass(3000)
    // At the end all is there: in the open forms, in what the next starts offer, or in the books.
    for (const place of [0, 1]) end(place)
    Object.assign(world, { hasRoom: true, hasSpares: true })
    const shown: string[] = []
    for (let start = 0; start < 4; start++) {
      const win = await openWindow(0, calm)
      for (const open of win.forms) shown.push(open.form.data.name, open.form.data.memo)
      const { forms } = win
      for (const open of Array.from(forms)) close(win, open)
      await pass(500)
      if (!forms.length) break
    }
    const booked = world.books.flatMap(({ name, memo }) => [name, memo])
    const lost = world.words.filter(
      ({ text }) => !world.isFree.has(text) && !shown.includes(text) && !booked.includes(text),
    )
    expect(
      lost.map(({ text }) => text),
      `nothing typed is lost\n${world.log.join('\n')}`,
    ).toEqual([])
  } finally {
    for (const win of world.windows) if (win) win.isDead = true
    vi.clearAllTimers()
  }
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
})
afterEach(() => void vi.useRealTimers())

it(
  'two windows lose nothing, and write nothing twice',
  () => fc.assert(fc.asyncProperty(fc.array(step, { maxLength: 12 }), play), storiesOf(50)),
  600_000,
)
