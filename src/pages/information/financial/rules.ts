/** The arithmetic of settling. */
import { isSameId } from '@/api/envelope'
import type { BillRow } from '@/api/erp/bills'
import type { AccountShare, SettledOrder, Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import type { Confirmation } from '@/hooks/useConfirm'
import { demand, type Check } from '@/utils/checks'
import { isEqual, isGreater, isLess, multiply, subtract, sum, type DecimalInput } from '@/utils/decimal'
import { isAlike } from '@/utils/merge'
import { formatMoney } from '@/utils/numbers'
import type { Split } from '../components/PayType/split'
import type { SettlementKind } from './kinds'

export interface SettlementDraft extends Settlement {
  accountDtos: (AccountShare & { accountName?: string })[]
  /** What the user typed last, at first the lines. In a saved record he has typed nothing yet. */
  typed?: 'total' | 'lines' | null
  /** The lines follow from a total, and none was typed since. */
  isCut?: true | null
  /** The status with which it was opened: the user has agreed to change that. */
  statusAtFirst?: Settlement['settlementStatus']
}

/** Without what only the form knows. */
export const toRequest = ({
  typed: _,
  isCut: __,
  statusAtFirst: ___,
  ...draft
}: SettlementDraft): Settlement => ({
  ...draft,
  accountDtos: draft.accountDtos.map(({ accountId, amount }) => ({ accountId, amount })),
})

const noSplit = (): Pick<Settlement, 'accountDtos' | 'amountOff'> => ({ accountDtos: [], amountOff: 0 })

const settledAmounts = (lines: SettledOrder[]) => lines.map(line => line.settledAmount)
const isOver = ({ settledAmount, originAmount }: SettledOrder) => isGreater(settledAmount, originAmount)

const moneyOf = ({ isCustomer, partnerId, totalAmount, settledOrders }: Partial<Settlement>) => [
  [isCustomer, partnerId, totalAmount],
  ...(settledOrders ?? []).map(({ orderId, settledAmount }) => [orderId, settledAmount]),
]

/** Whether both move the same amount, from or to the same partner, for the same documents. */
export const isSameMoney = (one: Partial<Settlement>, other: Partial<Settlement>) =>
  isAlike(moneyOf(one), moneyOf(other))

/** A total pays the documents in their order, each up to what is due on it. The rest lies beyond them. */
function payLines(draft: SettlementDraft) {
  let money: DecimalInput = draft.totalAmount
  for (const line of draft.settledOrders) {
    line.settledAmount = Number(isGreater(money, line.originAmount) ? line.originAmount : money)
    money = subtract(money, line.settledAmount)
  }
  draft.isCut = true
}

function addUpLines(draft: SettlementDraft) {
  for (const line of draft.settledOrders) if (isOver(line)) line.settledAmount = line.originAmount
  const total = sum(settledAmounts(draft.settledOrders))
  if (total !== undefined && !isEqual(total, draft.totalAmount)) draft.totalAmount = Number(total)
}

/**
 * What was typed last holds, and the rest follows from it: a total pays the documents, or their amounts add up to it. A
 * record stands as it was `saved` while it fits what is due. What is no number stays for the user to mend.
 */
export function settle(draft: SettlementDraft, saved: Partial<Settlement> = {}) {
  if (isSameMoney(draft, saved)) draft.typed = null
  const { isOrderRel, settledOrders: lines, totalAmount } = draft
  if (isOrderRel) {
    draft.dueAmount = Number(sum(lines.map(line => line.originAmount)) ?? 0)
    // Whoever empties the total wants the sum again, also of lines that a total has cut short.
    if (draft.typed === 'total' && (isEqual(totalAmount, 0) || isLess(totalAmount, 0))) {
      draft.typed = 'lines'
      if (draft.isCut) for (const line of lines) line.settledAmount = line.originAmount
    }
    const isOff = draft.typed && !isEqual(sum(settledAmounts(lines)), totalAmount)
    if (draft.typed === 'lines') addUpLines(draft)
    else if (isGreater(totalAmount, 0) && (isOff || lines.some(isOver))) payLines(draft)
  }
  // A split belongs to its total.
  const shares = [...draft.accountDtos.map(({ amount }) => amount), draft.amountOff]
  if (shares.some(Number) && !isEqual(sum(shares), draft.totalAmount)) Object.assign(draft, noSplit())
}

const toLine = ({ isSales, orderId, orderNo, orderDate, orderCategoryDesc, originAmount }: BillRow) => ({
  isSales: Number(isSales) === 1,
  orderId,
  orderNo,
  orderDate,
  orderCategoryDesc,
  originAmount,
  settledAmount: originAmount,
})

/** Each new document starts fully settled. One that this record has `paid` comes back as it was. */
export function addBills(lines: SettledOrder[], bills: BillRow[], paid: SettledOrder[] = []): SettledOrder[] {
  const findIn = (list: SettledOrder[], bill: BillRow) =>
    list.find(({ orderId }) => isSameId(orderId, bill.orderId))
  const added = bills.filter(bill => !findIn(lines, bill))
  return [...lines, ...added.map(bill => ({ ...(findIn(paid, bill) ?? toLine(bill)) }))]
}

/** For another counterparty or the other mode: no documents, and an advance of what is proposed. */
export function startOver(isOrderRel: boolean, proposal?: Figure) {
  const amount = isOrderRel ? 0 : proposal || 0
  return { isOrderRel, settledOrders: [], dueAmount: amount, totalAmount: amount, ...noSplit() }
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

/** A payment to a customer, or a collection from a supplier. */
export const isRefund = (word: SettlementKind['word'], isCustomer: boolean) =>
  (word === '收款') !== isCustomer

/** By a yuan at least: odd weights come to parts of a fen, which are rounded up, and add up over many collections. */
export const isAboveDebt = (amount: DecimalInput, debt: DecimalInput) => !isLess(subtract(amount, debt), 1)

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
  if (!isAboveDebt(totalAmount, due)) return
  const cause = isOrderRel ? `${reason}，请先核对。` : `多出部分将记为预${word}。`
  return {
    title: `${word}多于${dueWord}`,
    subTitle: `${partnerName}目前${dueWord}￥${formatMoney(due)}，本次${word}￥${formatMoney(totalAmount)}`,
    desc: `多出￥${formatMoney(subtract(totalAmount, due))}。${cause}是否继续过账？`,
  }
}

/** Asked before money goes beyond the chosen documents. */
export function warnOfRest(
  { word, dueWord }: Pick<SettlementKind, 'word' | 'dueWord'>,
  { isOrderRel, totalAmount, settledOrders }: Settlement,
): Confirmation | undefined {
  const rest = subtract(totalAmount, ...settledAmounts(settledOrders))
  // Nobody pays a part of a fen: each document may be rounded up.
  if (!isOrderRel || isLess(rest, multiply(0.01, settledOrders.length || 1))) return
  const [title, money, documents] = settledOrders.length
    ? [`${word}多于所选单据`, '多出', '其他单据']
    : ['未选择结算单据', `本次${word}`, '任何单据']
  return {
    title,
    desc: `${money}￥${formatMoney(rest)}，只减少${dueWord}总额，不结清${documents}。是否继续过账？`,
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
