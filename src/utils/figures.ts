/**
 * Amounts and weights as screens write them:
 * `showFigure` for what the gateway tells; `showSum` for a sum that the app has worked out, `formatSum` without its sign.
 */
import { showYuan } from '@/mixins/commonMixins'
import { round, type DecimalInput } from './decimal'
import { _thousandBitSeparator, formatMoney } from './numbers'

export const showFigure = (figure: DecimalInput, empty = '0') => _thousandBitSeparator(figure) || empty

/** With no more decimals than a document's amount due has. Empty while it comes to nothing. */
export const formatSum = (amount: DecimalInput) => (Number(amount) ? formatMoney(round(amount, 3)) : '')

export const showSum = (amount: DecimalInput, empty = '-') => showYuan(formatSum(amount), empty)
