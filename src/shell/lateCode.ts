/** Code that comes after the start. Every `import()` stands in one of these functions, or in `lateComponent`. */
import { shallowRef } from 'vue'
import { importAhead } from './download'
import { Handled } from './expected'
import { feedback, hideLoading, showLoading, showModal, showToast } from './feedback'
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

/** Whether a newer build has been deployed, so that this one's files are gone. */
async function isOutdated() {
  const own = document.querySelector('script[type="module"][src]')?.getAttribute('src')
  const newest = await Promise.race([
    fetch('/', { cache: 'no-store' })
      .then(response => (response.ok ? response.text() : ''))
      .catch(() => ''),
    new Promise<string>(resolve => setTimeout(resolve, UPDATE_CHECK_MS, '')),
  ])
  return Boolean(own && newest && !newest.includes(own))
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
  if ((await ask('应用已更新', '重新打开后即可使用，未保存的内容请先保存')) || isFirst) location.reload()
  return true
}

/** Runs work that needs late code, again and again while the user asks for it. `isFirst`: no page stands yet. */
export async function withRetry<Result>(work: () => Promise<Result>, isFirst: boolean) {
  for (;;) {
    try {
      return await work()
    } catch (error) {
      if (!(error instanceof CodeFailure) || (await offerUpdate(isFirst))) throw error
      if (!(await ask('网络连接不可用', '请检查网络后重试', '重试')) && !isFirst) throw error
    }
  }
}

/** While the user waits for code: the function that gives up on it. */
export const cancelSlowLoad = shallowRef<() => void>()

let urgentCount = 0

/** For what must not wait behind a download: gives up on a wait that is slow, or when it turns out to be. */
export function clearTheWay() {
  urgentCount++
  cancelSlowLoad.value?.()
}

/** One try. On a slow network the user sees that the tap was heard, and can give up. */
export async function waitForCode<Module>(load: Load<Module>, isFirst: boolean) {
  let cancel = () => {}
  const cancelled = new Promise<never>(
    (_, reject) => (cancel = () => reject(new Handled('code was given up'))),
  )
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
    cancel()
    showToast('请求超时')
  }, GIVE_UP_MS)
  try {
    return await Promise.race([loadQuietly(load), cancelled])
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
