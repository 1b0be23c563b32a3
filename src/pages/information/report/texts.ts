import type { LoadState } from '@/hooks/useRecord'
import { _formatFloat, _thousandBitSeparator } from '@/mixins/commonMixins'

/** With thousands separators; 0 for none. */
export const showAmount = (value: string | number | null | undefined) => _thousandBitSeparator(value || 0)

export const showTotal = (value?: number | null) => showAmount(_formatFloat(value ?? 0, 3))

/** A table without rows is empty only once the gateway has said so. */
export const emptyTextOf = (state: LoadState) =>
  ({ loading: '', failed: '加载失败', ready: '暂无数据' })[state]
