import type { ApiEnvelope } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { checkAnswer, mayHaveArrived, type WriteOptions } from '@/utils/refusals'
import { useBackKey } from './useBackKey'
import { useConfirm } from './useConfirm'
import { useGuard } from './useGuard'
import { useWait } from './useWait'

const resendConfirmation = {
  title: '可能已经保存',
  desc: '上次提交没有收到回应，内容可能已经保存。再次提交可能产生重复记录，建议先到列表中查看。是否再次提交？',
  confirmText: '再次提交',
}

const leaveConfirmation = {
  title: '仍在提交',
  desc: '还没有收到回应。现在离开，提交仍会继续，请稍后查看是否已经保存。',
  cancelText: '继续等待',
  confirmText: '离开',
}

export interface SendOptions extends WriteOptions {
  /** Sent twice, the request would create two records. A text tells such requests of one page apart: a row's id. */
  creates?: boolean | string
  /** Shown while it is under way. */
  waitText?: string
}

/**
 * What a tap sends to the gateway, in a form or outside one:
 *
 *   const copy = () => run(async () => {
 *     if (await send(() => orders.copy(id), { creates: true })) showToast('复制成功')
 *   })
 */
export function useSubmit() {
  const page = usePage()
  const confirm = useConfirm()
  const { isBusy, run } = useGuard()

  const { isWaiting, isSlow, wait } = useWait()
  useBackKey(
    () => isSlow.value,
    async () => (await confirm(leaveConfirmation)) && page.back(),
  )

  const unanswered = new Set<SendOptions['creates']>()

  /** The gateway's answer when it accepted. Otherwise nothing, and the user has read why. */
  async function send<Result>(
    request: () => Promise<ApiEnvelope<Result>>,
    { creates = false, waitText, isSilent, readAgain }: SendOptions = {},
  ) {
    if (unanswered.has(creates) && !(await confirm(resendConfirmation))) return
    const wasOnline = navigator.onLine
    try {
      const answer = await wait(request, waitText)
      if (!checkAnswer(answer, { isSilent })) return void readAgain?.()
      // Only now: a second try that was turned away says nothing of the first.
      unanswered.delete(creates)
      return answer
    } catch (error) {
      if (!(error instanceof RequestFailure)) throw error
      if (!wasOnline || !mayHaveArrived(error)) return
      void readAgain?.()
      if (creates) unanswered.add(creates)
      if (creates || readAgain)
        showToast(`${error.message}，${creates ? '内容可能已经保存' : '操作可能已经生效'}`, 3000, false)
    }
  }

  /** An earlier form has sent it, without an answer. */
  const doubt = (creates: SendOptions['creates']) => void unanswered.add(creates)

  return { isBusy, isWaiting, run, wait, send, doubt, confirm }
}

export type Submitter = ReturnType<typeof useSubmit>
