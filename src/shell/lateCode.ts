/** Code that comes after the start. Every `import()` stands in one of these functions, or in `lateComponent`. */
import { shallowRef } from 'vue'
import { importAhead } from './download'
import { Handled } from './expected'
import { feedback, hideLoading, showLoading, showModal, showToast } from './feedback'
import { restart } from './keptApp'
import { waitForRetry } from './network'

type Load<Module> = () => Promise<Module>

const SLOW_MS = 400
/** Other navigation waits behind a download: not for longer than this. */
const GIVE_UP_MS = 15_000
const AHEAD_PAUSES_MS = { first: 1000, longest: 60_000 }
const UPDATE_CHECK_MS = 3000

class CodeFailure extends Handled {}

/** For a caller that shows the wait and the failure in its own way. It may simply try again. */
export const loadQuietly = <Module>(load: Load<Module>) =>
  load().catch((cause: unknown) => {
    throw new CodeFailure(`code did not load: ${String(cause)}`)
  })

/** For code that nobody waits for yet: it gives way to all other code, and tries until it has come. */
export async function loadAhead<Module>(load: Load<Module>) {
  for (let pause = AHEAD_PAUSES_MS.first; ; pause = Math.min(2 * pause, AHEAD_PAUSES_MS.longest)) {
    try {
      return await importAhead(load)
    } catch {
      await waitForRetry(pause)
    }
  }
}

/** For what the first screen is better with: at once, and later when that fails. */
export const loadSoon = <Module>(load: Load<Module>) => loadQuietly(load).catch(() => loadAhead(load))

const startOf = (page: Document) => page.querySelector('script[type="module"][src]')?.getAttribute('src')

/** Whether a newer build has been deployed, so that this one's files are gone. */
async function isOutdated() {
  const newest = await Promise.race([
    fetch('/', { cache: 'no-store' })
      .then(response => (response.ok ? response.text() : ''))
      .catch(() => ''),
    new Promise<string>(resolve => setTimeout(resolve, UPDATE_CHECK_MS, '')),
  ])
  // The login page of a hotel's network, which answers every address, has no such script.
  const start = startOf(new DOMParser().parseFromString(newest, 'text/html'))
  return Boolean(start && start !== startOf(document))
}

const dialogs = new Map<string, Promise<boolean>>()

/** Downloads that fail together share one dialog and its answer. */
function ask(title: string, content: string, confirmText?: string) {
  hideLoading()
  const answer =
    dialogs.get(title) ??
    showModal(title, content, confirmText)
      .then(({ confirm }) => confirm)
      .finally(() => dialogs.delete(title))
  dialogs.set(title, answer)
  return answer
}

/** After a failure: offers to reload when there is a newer build, and says whether there is. */
export async function offerUpdate(isFirst = false) {
  if (!(await isOutdated())) return false
  if ((await ask('应用已更新', '重新打开后即可使用，未保存的内容请先保存')) || isFirst) await restart()
  return true
}

/** How often `clearTheWay` was called. */
let urgentCount = 0

/** Runs work that needs late code, again and again while the user asks for it. `isFirst`: no page stands yet. */
export async function withRetry<Result>(work: () => Promise<Result>, isFirst: boolean) {
  const urgentBefore = urgentCount
  for (;;) {
    try {
      return await work()
    } catch (error) {
      if (!(error instanceof CodeFailure) || (await offerUpdate(isFirst))) throw error
      // No dialog may cover what has come meanwhile.
      if (!isFirst && urgentCount !== urgentBefore) throw error
      if (!(await ask('网络连接不可用', '请检查网络后重试', '重试')) && !isFirst) throw error
    }
  }
}

/** While the user waits for code: the function that gives up on it. */
export const cancelSlowLoad = shallowRef<() => void>()

/**
 * For what can't wait, such as a call: closes the dialogs that would cover it, and gives up on a download that is slow,
 * or as soon as it turns out to be.
 */
export function clearTheWay() {
  urgentCount++
  cancelSlowLoad.value?.()
  for (const modal of feedback.modals) modal.answer(-1)
}

/** One try. On a slow network the user sees that the tap was heard, and can give up. */
export async function waitForCode<Module>(load: Load<Module>, isFirst: boolean) {
  let fail = (_: Error) => {}
  const failed = new Promise<never>((_, reject) => (fail = reject))
  const cancel = () => fail(new Handled('code was given up'))
  let hasOverlay = false
  const urgentBefore = urgentCount
  const slowTimer = setTimeout(() => {
    if (!isFirst && urgentCount !== urgentBefore) return cancel()
    if (!isFirst) cancelSlowLoad.value = cancel
    // A toast that is showing says more than the overlay would.
    hasOverlay = !feedback.notice
    if (hasOverlay) showLoading('加载中')
  }, SLOW_MS)
  const giveUpTimer = setTimeout(() => {
    // There is no page to stay on: the first one takes as long as it takes.
    if (isFirst) return
    fail(new CodeFailure('code takes too long'))
    showToast('请求超时')
  }, GIVE_UP_MS)
  try {
    return await Promise.race([loadQuietly(load), failed])
  } finally {
    clearTimeout(slowTimer)
    clearTimeout(giveUpTimer)
    if (cancelSlowLoad.value === cancel) cancelSlowLoad.value = undefined
    if (hasOverlay) hideLoading()
  }
}

/** For code that a tap needs: shows the wait, tells a failure and offers "重试". Rejects when the user gives up. */
export const loadCode = <Module>(load: Load<Module>, isFirst = false) =>
  withRetry(() => waitForCode(load, isFirst), isFirst)
