import { feedback, hideLoading, showLoading } from '@/shell/feedback'
import { usePage } from '@/shell/page'

/**
 * The loading overlay for some work of this page: `await whileLoading('加载中', () => load(id))`. It takes no taps.
 * It never shows over another page, and its end never hides another's.
 */
export function useLoading() {
  const page = usePage()
  return async function whileLoading<Result>(title: string, work: () => Promise<Result>) {
    if (!page.isShown()) return work()
    showLoading(title, false)
    const own = feedback.notice
    try {
      return await work()
    } finally {
      if (feedback.notice === own) hideLoading()
    }
  }
}
