import type { ApiEnvelope } from '@/api/envelope'
import { useSubmit } from '@/hooks/useSubmit'

/**
 * Asks, deletes, and goes on with `done`. When that fails, the dialog stands there again. `key` tells rows apart.
 * `readAgain` reads the list again: the record may be gone.
 */
export function useDeletion(dialog: { title: string; desc: string }, readAgain: () => unknown) {
  const { run, send, confirm } = useSubmit()
  return (remove: () => Promise<ApiEnvelope>, done: () => unknown, key?: string) =>
    run(async () => {
      while (await confirm({ ...dialog, cancelText: '取消', confirmText: '确认', isCentered: true }))
        if (await send(remove, { waitText: '正在删除', readAgain })) return done()
    }, key)
}
