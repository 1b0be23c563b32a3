import { inject, onBeforeMount, onMounted, onUnmounted, type InjectionKey } from 'vue'
import type { Route } from '@/pages'
import type { Queries, ReadQuery } from '@/queries'
import { closePage, pagesBelow, replacePage, type BackSource, type PageWindow } from './navigation'
import { readRoute } from './routes'

export const PAGE: InjectionKey<PageWindow> = Symbol('page')
/** In a sheet, whose title is not its page's. */
export const IS_SHEET: InjectionKey<boolean> = Symbol('sheet')

/** A page closes or replaces itself, never another. Each way answers false, and does nothing, once the page has gone. */
function navigationOf(page: PageWindow) {
  const pathsBelow = () => pagesBelow(page).map(({ entry }) => entry.path)
  return {
    /** The paths of the pages below, the nearest first. */
    pathsBelow,
    /** Closes this page, and `delta - 1` pages below it. */
    back: (delta = 1) => closePage(page, delta),
    /** The same after a while, so that a toast can be read first. */
    backAfter: (ms: number, delta = 1) =>
      new Promise(resolve => setTimeout(resolve, ms)).then(() => closePage(page, delta)),
    /** Back to the nearest page of that path; without one, the route takes this page's place. */
    backTo(url: Route) {
      const delta = pathsBelow().findIndex(path => path === readRoute(url).path) + 1
      return delta ? closePage(page, delta) : replacePage(page, url)
    },
    redirect: (url: Route) => replacePage(page, url),
  }
}

/** The page that a screen or component stands on. Whoever reads its query names the route: `usePage<'/pages/…'>()`. */
export function usePage<Path extends keyof Queries = never>() {
  const page = inject(PAGE)
  if (!page) throw new Error('usePage() outside a page')
  return {
    ...navigationOf(page),
    query: page.query as ReadQuery<Path>,
    path: page.entry.path,
    /** The title bar's buttons are there while `isShown` answers true. */
    showButtons: (isShown: () => boolean) => void (page.hasButtons = isShown),
    setTitle: (title: string) => void (page.title = title),
    title: () => page.title,
    isShown: () => page.isShown,
  }
}

function addHook<Hook>(choose: (hooks: PageWindow['hooks']) => Set<Hook>, hook: Hook) {
  const page = inject(PAGE)
  if (!page) return
  choose(page.hooks).add(hook)
  onUnmounted(() => choose(page.hooks).delete(hook))
}

/** Once, before the page is drawn for the first time. */
export const onLoad = (hook: () => unknown) => onBeforeMount(() => void hook())

/** Each time the page comes on top, the first time included: for what begins anew with each visit. */
export function onVisit(hook: () => unknown) {
  const page = inject(PAGE)
  addHook(hooks => hooks.show, hook)
  onMounted(() => {
    if (page?.isShown) void hook()
  })
}

/** The app comes back from the background, with this page on top. The user may be in the middle of something. */
export const onReturn = (hook: () => unknown) => addHook(hooks => hooks.return, hook)

/** At each visit and each return: for reading anew what others change. It keeps what is being chosen or typed. */
export function onShow(hook: () => unknown) {
  onVisit(hook)
  onReturn(hook)
}

export const onHide = (hook: () => unknown) => addHook(hooks => hooks.hide, hook)

export const onUnload = (hook: () => unknown) => onUnmounted(() => void hook())

/** Before the page is left. True keeps it open; `from` tells the user's back from the app's own. */
export const onBackPress = (hook: (from: BackSource) => boolean | void) => addHook(hooks => hooks.back, hook)

/** A tap on a button of the title bar, by its place. */
export const onTitleButton = (hook: (index: number) => unknown) => addHook(hooks => hooks.button, hook)
