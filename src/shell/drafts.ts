/**
 * What forms hold that is not saved yet. It outlasts the app, which a phone short of memory ends while its camera is
 * open, and goes with the session.
 */
import type { Route } from '@/pages'
import { DRAFTS_DATABASE } from './databases'
import { showModal } from './feedback'
import { keepTemporary, readFile } from './files'
import { hasDatabase, openDatabase, type Database } from './openDatabase'
import { onSessionEnd } from './sessionEnd'
import { getItem } from './storage'

/** What a form is, besides its route. */
export interface DraftOf {
  /** Asked beside the route when the page was opened. */
  question?: unknown
  /** What tells the forms of one route apart: a product, a set of goods. */
  subject?: unknown
}

interface Draft {
  id: string
  /** The form's route, and its title for the user. */
  url: Route
  question?: unknown
  /** As JSON. */
  subject?: string
  title: string
  /** It was sent, and nobody knows whether it has arrived. */
  isDoubted: boolean
  userId: unknown
  groupId: unknown
  /** As JSON. Chosen files are kept beside it, by the path that stands in it. */
  text: string
}

const tables = ['forms', 'files'] as const
let opened: Promise<Database<(typeof tables)[number]>> | undefined
const database = () => (opened ??= openDatabase(DRAFTS_DATABASE, tables, tables))

const run = `${Date.now()} ${Math.random()}`
const lockOf = (id: string) => `form ${id}`

/** A phone without room, or one that forbids it, keeps no drafts. */
export const tellLost = (error: Error) => console.warn('no draft is kept:', error.name)

function tellNone(error: Error): Draft[] {
  tellLost(error)
  return []
}

/** The forms of this run that are open, or still being saved. Each has a lock, with the function that releases it. */
const open = new Map<string, () => void>()

/** Marks the draft as open, for other windows, too. Before iOS 15.4 they can't see it. */
function hold(id: string, isUntouched: () => Promise<boolean>) {
  const closed = new Promise<void>(release => open.set(id, release))
  void navigator.locks?.request(lockOf(id), () => closed)
  // Safari lets go of it when the user leaves the app for another site, and gives the form back without it. The draft stays
  // that of another tab which has gone on with it meanwhile.
  async function holdAgain({ persisted }: PageTransitionEvent) {
    if (persisted && (await isUntouched().catch(tellLost)))
      void navigator.locks?.request(lockOf(id), { ifAvailable: true }, () => closed)
  }
  addEventListener('pageshow', holdAgain)
  void closed.then(() => removeEventListener('pageshow', holdAgain))
}

function release(id: string) {
  open.get(id)?.()
  open.delete(id)
}

/** The drafts that the user has just agreed to go on with. */
const offered = new Set<string>()
let lastId = 0
// A login that expires closes the forms, and leaves their drafts to the same user.
onSessionEnd(() => {
  for (const id of open.keys()) release(id)
  opened = undefined
})

/** By draft and path. */
const fileKey = (id: string, path: string) => `${id} ${path}`
const filesOf = (id: string) => IDBKeyRange.bound(fileKey(id, ''), fileKey(id, '\uffff'))

const pathsIn = (text: string) => new Set(text.match(/blob:[^"\\]+/g))

/** What is about a company is of use in that one alone: its books, its members, its own data. */
const isOfCompany = (url: string) => /^\/pages\/(information|my\/myOrg)\//.test(url)

const isOfHere = ({ url, userId, groupId }: Draft) =>
  userId === getItem('userId') && (!isOfCompany(url) || groupId === getItem('groupId'))

async function findLeft(): Promise<Draft[]> {
  if (!(await hasDatabase(DRAFTS_DATABASE))) return []
  const locks = await navigator.locks?.query()
  const isOpen = ({ id }: Draft) => open.has(id) || locks?.held?.some(({ name }) => name === lockOf(id))
  const drafts = await (await database()).all<Draft>('forms')
  return drafts.filter(draft => isOfHere(draft) && !isOpen(draft))
}

const remove = async (id: string) =>
  (await database()).write([
    ['forms', id],
    ['files', filesOf(id)],
  ])

/** The draft of one open form. */
export function openDraft(url: Route, { question, subject }: DraftOf = {}) {
  const userId = getItem('userId')
  const about = { url, question, subject: JSON.stringify(subject), groupId: getItem('groupId') }
  let id = `${run} ${String(++lastId).padStart(6, '0')}`
  const kept = new Set<string>()
  let isKept = false
  /** As this form has written or found it. */
  let lastText = ''
  async function isUntouched() {
    const draft = isKept && (await (await database()).get<Draft>('forms', id))
    return !draft || draft.text === lastText
  }
  hold(id, isUntouched)

  /** Keeps a chosen file, once. A phone without room for it still keeps the texts. */
  async function keepFile(path: string) {
    if (kept.has(path)) return
    kept.add(path)
    const file = await readFile(path)
    await (await database()).write([['files', fileKey(id, path), file]])
  }

  async function keep(content: object, title: string, isDoubted = false) {
    // The session has ended: nothing of it stays.
    if (!userId || userId !== getItem('userId')) return
    isKept = true
    const text = JSON.stringify(content)
    await Promise.all(Array.from(pathsIn(text), path => keepFile(path).catch(tellLost)))
    const store = await database()
    const draft: Draft = { id, ...about, title, isDoubted, userId, text }
    if (!isKept) return
    await store.write([['forms', id, draft]])
    lastText = text
  }

  async function drop() {
    if (!isKept || !open.has(id)) return
    isKept = false
    kept.clear()
    await remove(id)
  }

  /**
   * What an earlier form like this one has left, and whether the user has just agreed to go on with it. It stays on the
   * phone, and is this form's from now on.
   */
  async function take<Content>() {
    const isSame = (draft: Draft) => draft.url === url && draft.subject === about.subject
    const left = userId ? (await findLeft()).findLast(isSame) : undefined
    if (!left) return undefined
    release(id)
    id = left.id
    hold(id, isUntouched)
    isKept = true
    const store = await database()
    let { text } = left
    lastText = text
    for (const path of pathsIn(text)) {
      const file = await store.get<File>('files', fileKey(id, path))
      if (file) text = text.replaceAll(path, keepTemporary(file))
    }
    return [JSON.parse(text) as Content, offered.delete(id)] as const
  }

  return { keep, drop, take, close: () => release(id) }
}

const namesOf = (drafts: Draft[]) =>
  [...new Set(drafts.map(({ title }) => (title ? `“${title}”` : '上次填写的内容')))].join('、')

/** What a logout would throw away; the empty text when there is nothing. */
export async function nameDrafts() {
  const left = await findLeft().catch(tellNone)
  return left.length ? namesOf(left) : ''
}

/**
 * At the start: the forms that the last run has left open, in their order. Who goes back is asked at the next start.
 * `openPage` also hands their question over.
 */
export async function offerDrafts(openPage: (url: Route, question: unknown) => unknown) {
  const left = (await findLeft().catch(tellNone)).sort((one, other) => (one.id < other.id ? -1 : 1))
  if (!left.length) return
  const [doubted, unsent] = [left.filter(draft => draft.isDoubted), left.filter(draft => !draft.isDoubted)]
  const content = [
    unsent.length && `${namesOf(unsent)}还没有保存，可以继续填写。`,
    doubted.length && `${namesOf(doubted)}已经提交，但没有收到回应，可能已经保存，请核对。`,
    '选择取消将不再保留。',
  ]
  const { confirm, cancel } = await showModal('继续上次的填写？', content.filter(Boolean).join(''), '继续')
  // The user may have opened one himself meanwhile.
  for (const { id, url, question } of left.filter(draft => !open.has(draft.id)))
    if (confirm) {
      offered.add(id)
      await openPage(url, question)
    } else if (cancel) await remove(id)
}
