import { nextTick, ref, shallowReactive, watch, type Component, type VNodeChild } from 'vue'
import { devPaths, importScreen } from 'virtual:screens'
import { loginPage, routes, socialPage, type Route, type RouteEntry, type RoutePath } from '@/pages'
import { listenToBackButton, setHistoryDepth } from './browserHistory'
import { Handled } from './expected'
import { feedback, NO_CHOICE, hideLoading } from './feedback'
import { cancelSlowLoad, waitForCode, withRetry } from './lateCode'
import { readRoute, type Query } from './routes'

export type BackSource = 'backbutton' | 'navigateBack'

export interface PageWindow {
  id: number
  entry: RouteEntry
  query: Query
  /** What it was asked beside its route. */
  question?: unknown
  screen: Component
  /** The screens of the entry's `subWindows`. */
  subScreens: Component[]
  title: string
  isShown: boolean
  /** Whether the buttons of the title bar are there. */
  hasButtons: () => boolean
  /** Its enter and leave transition. */
  motion: 'slide' | 'fade' | 'rise' | 'still'
  /** What hooks draw over the page: their dialogs and notices. */
  layers: { id: symbol; render: () => VNodeChild }[]
  hooks: {
    show: Set<() => unknown>
    return: Set<() => unknown>
    hide: Set<() => unknown>
    back: Set<(from: BackSource) => boolean | void>
    button: Set<(index: number) => unknown>
  }
}

/** `stack` from the bottom to the page on top; `tabs` are tab pages that wait for their return. */
export const windows = shallowReactive({ stack: [] as PageWindow[], tabs: [] as PageWindow[] })

export const topPage = () => windows.stack.at(-1)

const entryOf = (path: string): RouteEntry | undefined =>
  routes.get(path) ??
  (devPaths.includes(path) ? { path: path as RoutePath, title: path, isQuit: true } : undefined)

let lastId = 0
let queue: Promise<unknown> = Promise.resolve()

/** While there are any, the page on top may be about to give way. */
export const pendingNavigations = ref(0)

/** Calls that arrive together wait for each other. */
function enqueue<T>(work: () => Promise<T>): Promise<T> {
  pendingNavigations.value++
  const mine = queue.then(work)
  queue = mine.catch(() => undefined).then(() => pendingNavigations.value--)
  return mine
}

/** The offer to try again stands outside the queue, where it holds up no incoming call. */
const enqueueOpening = <T>(work: () => Promise<T>) => withRetry(() => enqueue(work), !topPage())

async function createPage(url: Route, motion: PageWindow['motion']): Promise<PageWindow> {
  const { path, query } = readRoute(url)
  const entry = entryOf(path)
  if (!entry) throw new Handled(`no page ${path}`)
  const paths = [entry, ...(entry.subWindows ?? [])].map(window => window.path)
  const [screen, ...subScreens] = await waitForCode(() => Promise.all(paths.map(importScreen)), !topPage())
  return shallowReactive({
    id: ++lastId,
    entry,
    query,
    screen: screen!,
    subScreens,
    title: entry.title ?? '',
    isShown: false,
    hasButtons: () => true,
    motion: entry.overlay ? 'fade' : motion,
    layers: [],
    hooks: { show: new Set(), return: new Set(), hide: new Set(), back: new Set(), button: new Set() },
  })
}

const run = (hooks: Set<() => unknown>) => {
  for (const hook of Array.from(hooks)) void hook()
}

function hide(page: PageWindow | undefined) {
  if (!page?.isShown) return
  page.isShown = false
  run(page.hooks.hide)
}

/** Opened by a notification, a page can stand alone: the way back leads to the social tab. */
function isOnlyPage() {
  const [page, ...others] = windows.stack
  if (!page || others.length) return false
  return !page.entry.isQuit && !page.entry.path.startsWith('/pages/login/')
}

/** A dialog of the shell, or a slow download: the back key ends it. */
const hasModalOrSlowLoad = () => feedback.modals.length > 0 || Boolean(cancelSlowLoad.value)

/** Syncs the browser history with the stack; the lowest page gets an extra entry while it handles the back key. */
export function keepHistory() {
  const isAwaited = hasModalOrSlowLoad() || Boolean(topPage()?.hooks.back.size) || isOnlyPage()
  return setHistoryDepth(Math.max(windows.stack.length - 1, Number(isAwaited)))
}

/** Puts the new stack in place, tells the pages, and resolves when the top one stands. */
async function setStack(stack: PageWindow[], tabs = windows.tabs) {
  const before = topPage()
  const top = stack.at(-1)
  if (before !== top) {
    hide(before)
    // A mask belongs to the page that it was shown on.
    hideLoading()
  }
  windows.tabs = tabs
  windows.stack = stack
  if (top && !top.isShown) {
    top.isShown = true
    run(top.hooks.show)
  }
  await nextTick()
  await keepHistory()
}

const refuseTab = (url: Route) => {
  if (routes.get(readRoute(url).path)?.isTabBar) throw new Handled(`${url} is a tab`)
}

const push = (url: Route, motion: PageWindow['motion']) =>
  enqueueOpening(async () => {
    refuseTab(url)
    const page = await createPage(url, motion)
    await setStack([...windows.stack, page])
    return page
  })

const opening = new Map<string, ReturnType<typeof push>>()

/** Opens a page on top, once for two quick taps. `motion` rise: from the bottom edge. */
export function navigateTo(url: Route, motion: PageWindow['motion'] = 'slide') {
  const page = opening.get(url) ?? push(url, motion).finally(() => opening.delete(url))
  opening.set(url, page)
  return page
}

/** Replaces a page where it stands in the stack. False when it has gone meanwhile. Screens call `usePage().redirect`. */
export const replacePage = (page: PageWindow, url: Route) =>
  enqueueOpening(async () => {
    refuseTab(url)
    if (!windows.stack.includes(page)) return false
    const next = await createPage(url, 'still')
    await setStack(windows.stack.map(other => (other === page ? next : other)))
    return true
  })

/** Closes every page and opens one. */
export const reLaunch = (url: Route) =>
  enqueueOpening(async () => {
    const page = await createPage(url, 'still')
    await setStack([page], [])
  })

/** Shows a tab page and closes every page that is none. */
export const switchTab = (url: Route) =>
  enqueueOpening(async () => {
    const { path } = readRoute(url)
    if (!routes.get(path)?.isTabBar) throw new Handled(`${url} is no tab`)
    const open = [...windows.tabs, ...windows.stack.filter(page => page.entry.isTabBar)]
    const page = open.find(({ entry }) => entry.path === path) ?? (await createPage(path as Route, 'still'))
    await setStack(
      [page],
      open.filter(other => other !== page),
    )
  })

/** Takes a page, and `delta - 1` pages below it, out of the stack. What stands above it stays. */
async function close(page: PageWindow | undefined, delta: number, from: BackSource) {
  const { stack } = windows
  const place = page ? stack.indexOf(page) : -1
  // What was added last is on top of the rest: an open dialog answers before its page.
  const isKept = place < 0 || [...page!.hooks.back].reverse().some(hook => hook(from))
  if (!isKept && isOnlyPage()) {
    void switchTab(socialPage)
    return true
  }
  if (isKept || place === 0) {
    // A page that stays open needs its history entry again.
    await keepHistory()
    return false
  }
  await setStack([...stack.slice(0, Math.max(1, place + 1 - delta)), ...stack.slice(place + 1)])
  return true
}

/** False when the page stays, or has gone already. Screens call `usePage().back`. */
export const closePage = (page: PageWindow, delta = 1) => enqueue(() => close(page, delta, 'navigateBack'))

/** The pages below one, the nearest first. */
export const pagesBelow = (page: PageWindow) =>
  windows.stack.slice(0, Math.max(0, windows.stack.indexOf(page))).reverse()

/** The phone's back key: the title bar's arrow, the browser's button, a swipe from the left edge. */
export function pressBack() {
  const modal = feedback.modals.at(-1)
  if (modal) {
    modal.answer(NO_CHOICE)
    return keepHistory()
  }
  if (cancelSlowLoad.value) {
    cancelSlowLoad.value()
    return enqueue(keepHistory)
  }
  return enqueue(() => close(topPage(), 1, 'backbutton'))
}

export const isOnTop = (path: RoutePath) => topPage()?.entry.path === path

/** When the login page's code can't be loaded, the pages of the user who has left are closed before it is tried again. */
export const openLogin = () =>
  reLaunch(loginPage).catch(async () => {
    await enqueue(() => setStack([], []))
    await reLaunch(loginPage)
  })

/** The phone comes out of the pocket, maybe on another day. */
function tellReturn() {
  const page = topPage()
  if (!document.hidden && page?.isShown) run(page.hooks.return)
}

export function startNavigation(onBackKey = () => {}) {
  document.addEventListener('visibilitychange', tellReturn)
  listenToBackButton(() => {
    onBackKey()
    void pressBack()
  })
  watch(hasModalOrSlowLoad, isWaiting => void (isWaiting && keepHistory()))
}
