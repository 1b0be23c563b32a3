/** The arithmetic of settling. */
import { isSameId } from '@/api/envelope'
import type { BillRow } from '@/api/erp/bills'
import type { AccountShare, SettledOrder, Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import type { Confirmation } from '@/hooks/useConfirm'
import { demand, type Check } from '@/utils/checks'
import { isEqual, isGreater, isLess, subtract, sum } from '@/utils/decimal'
import { formatMoney } from '@/utils/numbers'
import type { Split } from '../components/PayType/split'
import type { SettlementKind } from './kinds'

export interface SettlementDraft extends Settlement {
  accountDtos: (AccountShare & { accountName?: string })[]
  /** What changes hands beyond the lines. */
  surplus?: Figure
  /** The status with which it was opened: the user has agreed to change that. */
  statusAtFirst?: Settlement['settlementStatus']
}

/** Without what only the form knows. */
export const toRequest = ({ surplus: _, statusAtFirst: __, ...draft }: SettlementDraft): Settlement => ({
  ...draft,
  accountDtos: draft.accountDtos.map(({ accountId, amount }) => ({ accountId, amount })),
})

const noSplit = (): Pick<Settlement, 'accountDtos' | 'amountOff'> => ({ accountDtos: [], amountOff: 0 })

const sumDue = (lines: SettledOrder[]) => Number(sum(lines.map(line => line.originAmount)) ?? 0)
const settledAmounts = (lines: SettledOrder[]) => lines.map(line => line.settledAmount)

/** What a total has beyond its lines. One that is no number stays as it was typed, for the user to mend. */
export const surplusOf = ({
  totalAmount,
  settledOrders,
}: Pick<Settlement, 'totalAmount' | 'settledOrders'>): Figure =>
  subtract(totalAmount, ...settledAmounts(settledOrders)) ?? totalAmount

/** No line settles more than is due on it, nor more than is left of a smaller total: 5,000 of 267,500 are 5,000. */
function fitLines(draft: SettlementDraft) {
  const isShort = isLess(draft.surplus, 0)
  let money = draft.totalAmount
  const isMoneyTyped = isShort && !isEqual(money, 0)
  for (const line of draft.settledOrders) {
    if (isGreater(line.settledAmount, line.originAmount)) line.settledAmount = line.originAmount
    if (isMoneyTyped && isGreater(line.settledAmount, money)) line.settledAmount = Number(money)
    money = subtract(money, line.settledAmount) ?? money
  }
  if (isShort) draft.surplus = isMoneyTyped ? Number(money) : 0
}

/**
 * Works out what follows from the lines and the money beyond them. A split belongs to its total, and goes with it. While
 * a field is being typed in, no other one changes.
 */
export function deriveTotals(draft: SettlementDraft, isTyping = false) {
  if (draft.isOrderRel) {
    if (!isTyping) fitLines(draft)
    draft.dueAmount = sumDue(draft.settledOrders)
    const total = sum([...settledAmounts(draft.settledOrders), draft.surplus])
    if (total !== undefined && !isEqual(total, draft.totalAmount)) draft.totalAmount = Number(total)
  }
  const shares = [...draft.accountDtos.map(({ amount }) => amount), draft.amountOff]
  if (shares.some(Number) && !isEqual(sum(shares), draft.totalAmount)) Object.assign(draft, noSplit())
}

/** Each new document starts fully settled. */
export const addBills = (lines: SettledOrder[], bills: BillRow[]): SettledOrder[] => [
  ...lines,
  ...bills
    .filter(bill => !lines.some(line => isSameId(line.orderId, bill.orderId)))
    .map(({ isSales, orderId, orderNo, orderDate, orderCategoryDesc, originAmount }) => ({
      isSales: Number(isSales) === 1,
      orderId,
      orderNo,
      orderDate,
      orderCategoryDesc,
      originAmount,
      settledAmount: originAmount,
    })),
]

/** For another counterparty or the other mode: no documents, and an advance of what is proposed. */
export function startOver(isOrderRel: boolean, proposal?: Figure) {
  const amount = isOrderRel ? 0 : proposal || 0
  return { isOrderRel, settledOrders: [], surplus: 0, dueAmount: amount, totalAmount: amount, ...noSplit() }
}

export const withSplit = ({ list, discount }: Split) => ({
  accountDtos: list
    .filter(({ amount }) => isGreater(amount, 0))
    .map(({ id, accountName, amount }) => ({ accountId: id, accountName, amount })),
  amountOff: Number(discount),
})

export const describeSplit = ({ accountDtos, amountOff }: SettlementDraft) =>
  [
    ...accountDtos.map(({ accountName }) => accountName || '-'),
    ...(isGreater(amountOff, 0) ? ['优惠'] : []),
  ].join(',')

export const computeArrears = ({ dueAmount, totalAmount }: Settlement) => subtract(dueAmount, totalAmount)

/** To a customer, or from a supplier. */
export const isRefund = (word: SettlementKind['word'], isCustomer: boolean) =>
  (word === '收款') !== isCustomer

/** Asked before more changes hands than is owed. `reason`: why the documents are open all the same. */
export function warnOfExcess(
  { word, dueWord }: Pick<SettlementKind, 'word' | 'dueWord'>,
  { partnerName, totalAmount, isOrderRel, isCustomer }: Settlement,
  owed: Figure,
  reason = '',
): Confirmation | undefined {
  // Goods went back, and the rest is not paid yet: the refund stands on its own document.
  if (isOrderRel && isLess(owed, 0) && isRefund(word, isCustomer)) return
  const due = isLess(owed, 0) ? 0 : owed
  const excess = subtract(totalAmount, due)
  if (!isGreater(excess, 0)) return
  const cause = isOrderRel ? `${reason}，请先核对。` : `多出部分将记为预${word}。`
  return {
    title: `${word}多于${dueWord}`,
    subTitle: `${partnerName}目前${dueWord}￥${formatMoney(due)}，本次${word}￥${formatMoney(totalAmount)}`,
    desc: `多出￥${formatMoney(excess)}。${cause}是否继续过账？`,
  }
}

export const checksOf = ({ word, partner }: { word: string; partner: string }): Check<Settlement>[] => [
  demand('partnerId', `请添加${partner}`),
  // Also while the lines are folded away.
  ({ settledOrders }) =>
    sum(settledOrders.map(line => line.settledAmount)) === undefined && '请输入正确的数字',
  ({ totalAmount }) => isEqual(totalAmount, 0) && `请添加${word}总金额`,
  ({ accountDtos, amountOff }) => !accountDtos.length && !isGreater(amountOff, 0) && `请添加${word}账户`,
  demand('businessUserId', '请添加业务员'),
]
