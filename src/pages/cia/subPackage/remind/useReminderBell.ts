import { useGuard } from '@/hooks/useGuard'
import { useWait } from '@/hooks/useWait'
import { showToast } from '@/shell/feedback'
import { onShow, usePage } from '@/shell/page'

/**
 * Reads a page's product or factor at every show, and answers the tap on its bell. Only the newest read knows whether
 * there is a reminder: an editor that opened without it would save empty limits over the stored ones.
 */
export function useReminderBell<Subject>(
  /** `undefined` when the subject could not be read. */
  read: () => Promise<Subject | undefined>,
  open: (subject: Subject) => unknown,
) {
  const page = usePage()
  const { run } = useGuard()
  const { wait } = useWait()
  let reading: Promise<Subject | undefined> | undefined
  const load = () => (reading = read())
  onShow(load)

  const ring = () =>
    run(async () => {
      const subject = await wait(async () => (await reading?.catch(() => undefined)) ?? load(), '加载中')
      if (!page.isShown()) return
      if (subject) await open(subject)
      else showToast('获取信息失败')
    })
  return { load, ring }
}
