import { feedback, hideLoading, showLoading } from '@/shell/feedback'
import { usePage } from '@/shell/page'

/**
 * The loading overlay for some work of this page: `await whileLoading('上传中', () => upload(file))`.
 * It never shows over another page, and its end never hides another's.
 */
export function useLoading() {
  const page = usePage()
  return async function whileLoading<Result>(title: string, work: () => Promise<Result>, mask = true) {
    if (!page.isShown()) return work()
    showLoading(title, mask)
    const own = feedback.notice
    try {
      return await work()
    } finally {
      if (feedback.notice === own) hideLoading()
    }
  }
}
