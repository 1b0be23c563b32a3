import { socialPage } from '@/pages'
import { reLaunch, topPage } from '@/shell/navigation'
import { onPushTap } from '@/shell/push'
import { joinRoute } from '@/shell/routes'

/** Where a tap on a notification leads; nowhere when its payload is none of ours. */
export function pageForPush(payload = '', top = topPage()) {
  if (!payload) return
  try {
    if (JSON.parse(payload) !== 'chat') return socialPage
  } catch {
    return
  }
  return top && joinRoute(top.entry.path, top.query)
}

export function createPushEventListener() {
  onPushTap(({ payload }) => {
    const page = pageForPush(payload)
    if (page) void reLaunch(page)
  })
}
