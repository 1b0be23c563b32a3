import { shallowRef, type Component } from 'vue'
import { Handled } from './expected'
import { feedback, hideLoading, showLoading, showModal, showToast } from './feedback'

const SLOW_MS = 400
/** Other navigation, such as an incoming call, waits behind a download: not for longer than this. */
const GIVE_UP_MS = 15_000

/** Whether a newer build has been deployed, so that this one's chunks are gone. */
async function isOutdated() {
  const own = document.querySelector('script[type="module"][src]')?.getAttribute('src')
  const newest = await fetch('/', { cache: 'no-store' }).then(
    response => (response.ok ? response.text() : ''),
    () => '',
  )
  return Boolean(own && newest && !newest.includes(own))
}

async function explainFailure(isFirst: boolean) {
  const isOld = await isOutdated()
  // Before the first page, only a reload can retry.
  if (!isOld && !isFirst) return showToast('网络连接不可用')
  const { confirm } = isOld
    ? await showModal('应用已更新', '重新打开后即可使用，未保存的内容请先保存')
    : await showModal('网络连接不可用', '请检查网络后重试')
  if (confirm || isFirst) location.reload()
}

/** Downloads code, and tells the user when that fails. `isFirst`: no page stands yet. */
export const loadCode = <Module>(load: () => Promise<Module>, isFirst: boolean) =>
  load().catch(() => {
    void explainFailure(isFirst)
    throw new Handled('code did not load')
  })

/** While the user waits for a screen: the function that gives up on it. */
export const cancelSlowLoad = shallowRef<() => void>()

/** The code of a screen. On a slow network the user sees that the tap was heard, and can give up. */
export async function loadScreen(load: () => Promise<{ default: Component }>, isFirst: boolean) {
  let cancel = () => {}
  const cancelled = new Promise<never>(
    (_, reject) => (cancel = () => reject(new Handled('a screen was given up'))),
  )
  let hasOverlay = false
  const slowTimer = setTimeout(() => {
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
    return (await Promise.race([loadCode(load, isFirst), cancelled])).default
  } finally {
    clearTimeout(slowTimer)
    clearTimeout(giveUpTimer)
    cancelSlowLoad.value = undefined
    if (hasOverlay) hideLoading()
  }
}
