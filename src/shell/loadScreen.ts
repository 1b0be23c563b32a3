import type { Component } from 'vue'
import { Handled } from './expected'
import { feedback, hideLoading, showLoading, showModal, showToast } from './feedback'

const SLOW_MS = 400

/** Whether the host has another build than the one that runs here: its files are gone by now. */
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
  // Without any page there is nothing to tap again.
  if (!isOld && !isFirst) return showToast('网络连接不可用')
  const { confirm } = isOld
    ? await showModal('应用已更新', '重新打开后即可使用，未保存的内容请先保存')
    : await showModal('网络连接不可用', '请检查网络后重试')
  if (confirm || isFirst) location.reload()
}

/** The code of a screen. Where the network is slow, the user sees that his tap has been heard. */
export async function loadScreen(load: () => Promise<{ default: Component }>, isFirst: boolean) {
  let isSlow = false
  const timer = setTimeout(() => {
    // A toast that stands there has told him more.
    isSlow = !feedback.notice
    if (isSlow) showLoading('加载中')
  }, SLOW_MS)
  try {
    return (await load()).default
  } catch {
    void explainFailure(isFirst)
    throw new Handled('a screen did not load')
  } finally {
    clearTimeout(timer)
    if (isSlow) hideLoading()
  }
}
