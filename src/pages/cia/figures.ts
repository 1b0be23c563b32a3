/** The gateway's figures come as display texts, with a code for their direction. */
import { FALL, RISE } from '@/api/info/shared'

/** "5,230.00" is 5230. NaN for what is no number, the empty text included. */
export function readDisplayNumber(shown: string | number | null | undefined) {
  const text = String(shown ?? '')
    .replaceAll(',', '')
    .trim()
  return text ? Number(text) : NaN
}

/** The style of a price or of its change: a rise is red, a fall green. */
export const trendStyle = (isAdValue: number | undefined, unchanged = 'var(--text-muted)') => ({
  color: isAdValue === RISE ? 'var(--rise)' : isAdValue === FALL ? 'var(--fall)' : unchanged,
})
