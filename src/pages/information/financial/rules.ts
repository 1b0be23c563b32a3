/** The arithmetic of settling. Each rule answers the fields that change; whatever moves the total drops the split. */
import { isSameId } from '@/api/envelope'
import type { BillRow } from '@/api/erp/bills'
import type { SettledOrder, Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import type { Confirmation } from '@/hooks/useConfirm'
import { demand, type Check } from '@/utils/checks'
import { isEqual, isGreater, isLess, subtract, sum } from '@/utils/decimal'
import { formatMoney } from '@/utils/numbers'
import type { Split } from '../components/PayType/split'
import type { SettlementKind } from './kinds'

export const noSplit = (): Pick<Settlement, 'accountDtos' | 'amountOff'> => ({
  accountDtos: [],
  amountOff: 0,
})

export const sumDue = (lines: SettledOrder[]) => Number(sum(lines.map(line => line.originAmount)) ?? 0)
const sumSettled = (lines: SettledOrder[]) => Number(sum(lines.map(line => line.settledAmount)) ?? 0)

/** No line settles more than is due on it, and the total is what the lines settle. */
export function withLines(lines: SettledOrder[]) {
  const settledOrders = lines.map(line =>
    isGreater(line.settledAmount, line.originAmount) ? { ...line, settledAmount: line.originAmount } : line,
  )
  return {
    settledOrders,
    dueAmount: sumDue(settledOrders),
    totalAmount: sumSettled(settledOrders),
    ...noSplit(),
  }
}

/** Each new document starts fully settled. */
export const addBills = (lines: SettledOrder[], bills: BillRow[]) =>
  withLines([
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
  ])

/** A typed total may exceed the lines, but not fall short of them. */
export function withTypedTotal({ isOrderRel, settledOrders, totalAmount }: Settlement) {
  const least = sumSettled(settledOrders)
  return { totalAmount: isOrderRel && isLess(totalAmount, least) ? least : totalAmount, ...noSplit() }
}

/** For another counterparty or the other mode: no documents, and an advance of what is proposed. */
export function startOver(isOrderRel: boolean, proposal?: Figure) {
  const amount = isOrderRel ? 0 : proposal || 0
  return { isOrderRel, settledOrders: [], dueAmount: amount, totalAmount: amount, ...noSplit() }
}

export const withSplit = ({ list, discount }: Split) => ({
  accountDtos: list
    .filter(({ amount }) => isGreater(amount, 0))
    .map(({ id, amount }) => ({ accountId: id, amount })),
  amountOff: Number(discount),
})

/** `names` are those of the accounts, by their ids. */
export const describeSplit = ({ accountDtos, amountOff }: Settlement, names: Record<string, string>) =>
  [
    ...accountDtos.map(({ accountId }) => names[accountId] || '-'),
    ...(isGreater(amountOff, 0) ? ['优惠'] : []),
  ].join(',')

export const computeArrears = ({ dueAmount, totalAmount }: Settlement) => subtract(dueAmount, totalAmount)

/** To a customer, or from a supplier. */
export const isRefund = (word: SettlementKind['word'], isCustomer: boolean) =>
  (word === '收款') !== isCustomer

/** Asked before more changes hands than is owed: the documents may have been paid without being named. */
export function warnOfExcess(
  { word, dueWord }: Pick<SettlementKind, 'word' | 'dueWord'>,
  { partnerName, totalAmount, isOrderRel, isCustomer }: Settlement,
  owed: Figure,
): Confirmation | undefined {
  // Goods went back, and the rest is not paid yet: the refund stands on its own document.
  if (isOrderRel && isLess(owed, 0) && isRefund(word, isCustomer)) return
  const due = isLess(owed, 0) ? 0 : owed
  const excess = subtract(totalAmount, due)
  if (!isGreater(excess, 0)) return
  const cause = isOrderRel
    ? `单据虽未结清，但可能已有不按单据结算的${word}，请先核对${word}单。`
    : `多出部分将记为预${word}。`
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
