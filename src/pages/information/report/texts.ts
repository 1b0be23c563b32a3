import { _formatFloat, _thousandBitSeparator } from '@/mixins/commonMixins'

/** With thousands separators; 0 for none. */
export const showAmount = (value: string | number | null | undefined) => _thousandBitSeparator(value || 0)

export const showTotal = (value?: number | null) => showAmount(_formatFloat(value ?? 0, 3))
