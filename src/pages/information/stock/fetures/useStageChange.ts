import { isAccepted, noResult } from '@/api/envelope'
import * as futures from '@/api/erp/futures'
import { FuturesSide, type Stage } from '@/api/erp/futures'
import * as futuresPurchases from '@/api/erp/futuresPurchase'
import { useForm } from '@/hooks/useForm'
import { usePage } from '@/shell/page'
import { buildRoute } from '@/shell/routes'
import {
  checkStages,
  findSupplementOffer,
  followStage,
  openStages,
  recordsUpToTarget,
  tellsStage,
} from './rules/stages'

/** Moves a contract along its stages, forward or back, and records the facts of each. */
export function useStageChange(id: string) {
  const page = usePage()

  /** The contract as it is now: its version and amounts may be newer than what the page below shows. */
  async function load() {
    const [contract, stages] = await Promise.all([
      futuresPurchases.load(id),
      futures.stages({ orderId: id, scenes: FuturesSide.purchase }),
    ])
    if (!isAccepted(stages)) return { ...stages, result: null }
    if (!tellsStage(stages.result)) return noResult
    return { ...contract, result: contract.result && { contract: contract.result, stages: stages.result } }
  }

  /** Where the contract stood when the change was sent: read again after a lost answer, it stands at the target. */
  let sentFrom: Stage

  const form = useForm({
    create: () => openStages([]),
    load,
    open: ({ contract, stages }) => openStages(stages, contract),
    derive: followStage,
    checks: [checkStages],
    save(change) {
      sentFrom = change.reached
      return futures.changeStage({
        id,
        version: change.version,
        stageType: change.target,
        list: recordsUpToTarget(change),
      })
    },
    waitText: '正在修改',
    savedText: '',
    async afterSave(_, { target }): Promise<boolean> {
      const offer = findSupplementOffer({ reached: sentFrom, target })
      return offer && (await form.confirm(offer))
        ? page.redirect(buildRoute('/pages/information/stock/fetures/supplementForm', { id }))
        : page.back()
    },
  })
  const choose = (target: Stage) => void Object.assign(form.data, { target, chosenAt: form.data.reached })
  return { form, choose }
}
