/** What must hold before a document counts. Each check answers the reason why not, if there is one. */
import type { DrawnLine } from '@/api/erp/documents'
import type { Check } from '@/utils/checks'
import { isGreater, type DecimalInput } from '@/utils/decimal'
import { computeLineTotal, sumDraws } from '../../components/lines'

/** A total stays as it was while one of its figures does not read as a number. */
const hasAmount = (line: DrawnLine) =>
  isGreater(line.changeGoodsAmount, 0) &&
  computeLineTotal(line) !== undefined &&
  sumDraws(line.associatedDocumentDetails) !== undefined

export const demandAmounts =
  (reason: string): Check<{ goodsInfo: DrawnLine[] }> =>
  ({ goodsInfo }) =>
    goodsInfo.every(hasAmount) ? undefined : reason

export const demandDue =
  (reason: string): Check<{ orderAmountPayment?: DecimalInput }> =>
  ({ orderAmountPayment }) =>
    isGreater(orderAmountPayment, 0) ? undefined : reason

/** Also of a field that is hidden by now. */
export const demandFigures =
  <Document>(figuresOf: (document: Document) => object | undefined): Check<Document> =>
  document =>
    figuresOf(document) ? undefined : '请输入正确的数字'

/** Container numbers, joined by commas. */
export function checkContainers({ cntrNo }: { cntrNo?: string | null }) {
  if (!cntrNo) return
  const wrong = cntrNo.split(',').find(number => !/^[A-Za-z]{4}\d{7}$/.test(number))
  if (wrong !== undefined) return `${wrong}格式错误，柜号格式为4位字母加7位数字,多个柜号以英文逗号间隔`
}

export const WRONG_DISCOUNT = '整单打折,请输入0-1之间的数字,精确到小数点后2位'

/** Above 0 and at most 1, with two decimals; empty is no discount. */
export function checkDiscount({ orderDiscount }: { orderDiscount?: DecimalInput }) {
  const typed = String(orderDiscount ?? '')
  if (typed === '' || typed === '1' || (/^0\.\d{1,2}$/.test(typed) && isGreater(typed, 0))) return
  return WRONG_DISCOUNT
}
