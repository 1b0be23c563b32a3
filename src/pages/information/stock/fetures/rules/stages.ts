/** The way of a contract from the signature to the cold store: what each stage records, and what it demands. */
import { Stage, stageDateFields, stageNames, type FuturesStageRecord } from '@/api/erp/futures'
import type { Figure } from '@/api/erp/shared'
import type { Confirmation } from '@/hooks/useConfirm'

const allStages = Object.keys(stageNames).map(Number) as Stage[]

/** Only a financed contract has papers to redeem. */
export const listStages = (isFinanced: boolean) =>
  allStages.filter(stage => isFinanced || stage <= Stage.stored)

export const isStored = (stage?: Stage | null) => Number(stage) >= Stage.stored

/** The labels of what a stage records. */
interface StageFacts {
  /** Of a stage that is a payment. */
  payment?: {
    receipt: string
    maxReceipts?: number
    amount: string
    field: 'marginAmount' | 'depositAmount' | 'finalPaymentAmount'
  }
  date: string
  isDateRequired?: boolean
  voucher?: string
}

export const stageFacts: { [stage in Stage]?: StageFacts } = {
  [Stage.marginPaid]: {
    payment: { receipt: '保证金收款水单', maxReceipts: 1, amount: '保证金金额', field: 'marginAmount' },
    date: '保证金收款日期',
  },
  [Stage.depositPaid]: {
    payment: { receipt: '定金收款水单', amount: '定金金额', field: 'depositAmount' },
    date: '定金收款日期',
  },
  [Stage.shipped]: { date: '发货日期', isDateRequired: true, voucher: '发货凭证' },
  [Stage.balancePaid]: {
    payment: { receipt: '尾款收款水单', amount: '尾款金额', field: 'finalPaymentAmount' },
    date: '尾款收款日期',
  },
  [Stage.arrived]: { date: '到港日期', isDateRequired: true, voucher: '到港凭证' },
  [Stage.cleared]: { date: '清关日期', isDateRequired: true, voucher: '清关凭证' },
  [Stage.stored]: { date: '入库日期', isDateRequired: true },
  [Stage.redeemed]: { date: '赎单日期' },
}

export interface StageChange {
  /** The contract's. */
  version?: number
  /** Where the contract stood when it was loaded. */
  reached: Stage
  target: Stage
  /** Where it stood when the user chose the target. */
  chosenAt?: Stage
  /** One for every stage there is, so that nothing typed is lost when the target moves. */
  records: FuturesStageRecord[]
}

const createRecord = (stageType: Stage): FuturesStageRecord => ({
  ...Object.fromEntries(allStages.slice(1).map(stage => [stageDateFields[stage], null])),
  stageType,
  marginAmount: null,
  depositAmount: null,
  finalPaymentAmount: null,
  storageId: null,
  storageName: null,
  attachmentInfo: [],
})

/** Every posted contract has reached a stage: records that name none don't tell where it stands. */
export const tellsStage = (loaded: FuturesStageRecord[]) =>
  allStages.some(stage => stage === loaded.at(-1)?.stageType)

/** The deposit and the final payment are the contract's own: they replace what their stages held. */
export function openStages(
  loaded: FuturesStageRecord[],
  contract: { version?: number; depositAmount?: Figure; finalPaymentAmount?: Figure } = {},
): StageChange {
  const { version, depositAmount, finalPaymentAmount } = contract
  const reached = loaded.at(-1)?.stageType ?? Stage.signed
  const records = allStages.map(stageType => {
    const record = loaded.find(other => other.stageType === stageType) ?? createRecord(stageType)
    return {
      ...record,
      ...(stageType === Stage.depositPaid && { depositAmount: depositAmount || null }),
      ...(stageType === Stage.balancePaid && { finalPaymentAmount: finalPaymentAmount || null }),
    }
  })
  return { version, reached, target: reached, records }
}

/** A step back counts only while the contract is where it was chosen: nobody undoes a stage that he has not seen. */
export function followStage(change: StageChange) {
  const { reached, target, chosenAt } = change
  if (target < reached && chosenAt !== reached) change.target = reached
}

/** What is shown, checked and sent. */
export const recordsUpToTarget = ({ records, target }: StageChange) =>
  records.filter(({ stageType }) => stageType <= target)

export function checkStages(change: StageChange) {
  for (const record of recordsUpToTarget(change)) {
    const facts = stageFacts[record.stageType]
    if (facts?.isDateRequired && !record[stageDateFields[record.stageType]]) return `${facts.date}未填写`
    if (record.stageType === Stage.stored && !record.storageName) return '入库店仓未填写'
  }
}

const MAY_BE_EXACT = '所有未确认的数量可能将变更为确切值，是否进入补充修改页面？'

/** The stages at which estimates become facts. */
const milestones: [Stage, Confirmation][] = [
  [Stage.shipped, { title: '订单即将“发货”', desc: `期货单发货后，${MAY_BE_EXACT}` }],
  [Stage.cleared, { title: '订单即将“清关”', desc: `期货单清关后，${MAY_BE_EXACT}` }],
  [
    Stage.stored,
    {
      title: '订单即将“入库”',
      desc: '期货单入库后，意味着在途状态完结，所有未确认信息都将明确，是否现在进入补充修改页面？（若取消，则无法再进行补充修改）',
    },
  ],
]

/** Offers the supplement for the last milestone that the change has passed, if any. */
export const findSupplementOffer = ({ reached, target }: Pick<StageChange, 'reached' | 'target'>) =>
  milestones.findLast(([stage]) => reached < stage && stage <= target)?.[1]
