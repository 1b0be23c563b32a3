import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import { useConfirm } from '@/hooks/useConfirm'
import { useGuard } from '@/hooks/useGuard'

/** Asks, deletes, and goes on with `done`. When the gateway refuses, it asks again. */
export function useDeletion(confirmation: { title: string; desc: string }) {
  const confirm = useConfirm()
  const { run } = useGuard()
  return (remove: () => Promise<ApiEnvelope>, done: () => unknown) =>
    run(async () => {
      while (await confirm({ ...confirmation, cancelText: '取消', confirmText: '确认', isCentered: true }))
        if (isAccepted(await remove())) return done()
    })
}
