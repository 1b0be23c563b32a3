import { holdLoading } from '@/shell/feedback'
import { onHide, usePage } from '@/shell/page'

/**
 * The loading overlay for some work of this page: `await whileLoading('加载中', () => load(id))`. It takes no taps.
 * It never shows over another page, and no other answer hides it.
 */
export function useLoading() {
  const page = usePage()
  let hide = () => {}
  onHide(() => hide())
  return async function whileLoading<Result>(title: string, work: () => Promise<Result>) {
    if (!page.isShown()) return work()
    const end = (hide = holdLoading(title, false))
    try {
      return await work()
    } finally {
      end()
    }
  }
}
