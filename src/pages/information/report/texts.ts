import { _formatFloat } from '@/mixins/commonMixins'
import { _thousandBitSeparator, formatMoney } from '@/utils/numbers'

/** With thousands separators; 0 for none. */
export const showAmount = (value: string | number | null | undefined) => _thousandBitSeparator(value || 0)

export const showTotal = (value?: number | null) => showAmount(_formatFloat(value ?? 0, 3))

export const showMoneyTotal = (value?: number | null) => (value ? formatMoney(_formatFloat(value, 3)) : '0')
