import type { Accepted, ApiEnvelope } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { checkAnswer, mayHaveArrived, type WriteOptions } from '@/utils/refusals'
import { resendAnyway } from './formTexts'
import { useBackKey } from './useBackKey'
import { useConfirm } from './useConfirm'
import { useGuard } from './useGuard'
import { useWait } from './useWait'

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

/** What became of a request. `lost`: it may have arrived; `unsent`: it has not. */
export type Outcome<Result> =
  | { type: 'accepted'; answer: Accepted<Result> }
  | { type: 'refused'; answer: ApiEnvelope<Result> }
  | { type: 'lost' | 'unsent'; reason: string }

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
    // It may have ended while the question stood.
    async () => (await confirm(leaveConfirmation)) && isSlow.value && page.back(),
  )

  const unanswered = new Set<SendOptions['creates']>()

  /** The user reads why it was refused. */
  async function deliver<Result>(
    request: () => Promise<ApiEnvelope<Result>>,
    { waitText, isSilent }: SendOptions = {},
  ): Promise<Outcome<Result>> {
    const wasOnline = navigator.onLine
    try {
      const answer = await wait(request, waitText)
      return checkAnswer(answer, { isSilent }) ? { type: 'accepted', answer } : { type: 'refused', answer }
    } catch (error) {
      if (!(error instanceof RequestFailure)) throw error
      return { type: wasOnline && mayHaveArrived(error) ? 'lost' : 'unsent', reason: error.message }
    }
  }

  /** The gateway's answer when it accepted. Otherwise `undefined`, and the user has read why. */
  async function send<Result>(request: () => Promise<ApiEnvelope<Result>>, options: SendOptions = {}) {
    const { creates = false, readAgain } = options
    if (unanswered.has(creates) && !(await confirm(resendAnyway))) return
    const outcome = await deliver(request, options)
    if (outcome.type === 'accepted') {
      // Only now: a second try that was turned away says nothing of the first.
      unanswered.delete(creates)
      return outcome.answer
    }
    if (outcome.type !== 'unsent') void readAgain?.()
    if (outcome.type !== 'lost') return
    if (creates) unanswered.add(creates)
    if (creates || readAgain)
      showToast(`${outcome.reason}，${creates ? '内容可能已经保存' : '操作可能已经生效'}`, 3000, false)
  }

  return { isBusy, isWaiting, run, wait, send, deliver, confirm }
}

export type Submitter = ReturnType<typeof useSubmit>
