/** For tests of the hooks: a page to stand on, and a gateway that answers when the test says so. */
import { onTestFinished } from 'vitest'
import { createApp } from 'vue'
import { acceptedWith, type ApiEnvelope } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { feedback, showToast } from '@/shell/feedback'
import type { PageWindow } from '@/shell/navigation'
import { PAGE } from '@/shell/page'

/** Runs `setup` as the screen of a page that is shown, and was opened with `query`. */
export function onPage<Result>(setup: () => Result, query: Record<string, string> = {}) {
  const hooks = { show: new Set(), return: new Set(), hide: new Set(), back: new Set(), button: new Set() }
  const page = {
    entry: { path: '/pages/test' },
    query,
    isShown: true,
    layers: [],
    hooks,
  } as unknown as PageWindow
  let result!: Result
  const app = createApp({ setup: () => ((result = setup()), () => null) }).provide(PAGE, page)
  showToast('')
  app.mount(document.createElement('div'))
  onTestFinished(() => app.unmount())
  return [result, page, app] as const
}

export const noticeText = () => feedback.notice?.title

/** Lets everything run that is not waiting for the test. */
export const settled = () => new Promise(resolve => setTimeout(resolve))

/** Each request waits in `asked` until the test ends it in one of its ways. */
export function heldGateway<Result>() {
  const asked: ReturnType<typeof endings>[] = []
  const endings = (resolve: (answer: ApiEnvelope<Result>) => void, reject: (error: unknown) => void) => ({
    accept: (result: Result) => (resolve(acceptedWith(result)), settled()),
    refuse: (message = '服务繁忙') => (resolve({ code: 500, message, result: null }), settled()),
    /** Status 0: no answer came. */
    fail: (status = 0) => (reject(new RequestFailure(status, '网络连接不可用')), settled()),
  })
  const request = () =>
    new Promise<ApiEnvelope<Result>>((resolve, reject) => asked.push(endings(resolve, reject)))
  return { asked, request }
}
