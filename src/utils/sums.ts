import { showYuan } from '@/mixins/commonMixins'
import { round } from './decimal'
import { formatMoney } from './numbers'

/** A product or sum of the app's own, with no more decimals than a document's amount due has. Empty while it is nothing. */
export const formatSum = (amount: string | number | null | undefined) =>
  Number(amount) ? formatMoney(round(amount, 3)) : ''

/** A sum of the app's own: while it comes to nothing, there is none yet. */
export const showSum = (amount: string | number | null | undefined, empty = '-') =>
  showYuan(formatSum(amount), empty)
