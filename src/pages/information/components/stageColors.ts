import { Stage } from '@/api/erp/futures'

/** One colour a stage, on every list and page: what has arrived is seen at a glance. */
const colors: Record<number, [text: string, ground: string]> = {
  [Stage.signed]: ['var(--brand)', 'var(--brand-tint)'],
  [Stage.marginPaid]: ['#5b4b9a', '#efedf8'],
  [Stage.depositPaid]: ['#8a3d8f', '#f8ecf8'],
  [Stage.shipped]: ['#00688b', '#e2f2f8'],
  [Stage.balancePaid]: ['#9a3561', '#fbebf2'],
  [Stage.arrived]: ['var(--orange)', 'var(--orange-tint)'],
  [Stage.cleared]: ['#6f6200', '#f8f4d8'],
  [Stage.stored]: ['#15742b', '#e5f4e8'],
  [Stage.redeemed]: ['#4a5568', '#eceef2'],
} satisfies Record<Stage, [string, string]>

/** A draft has no stage yet, and is grey. */
export function stageColors(stage?: number | null) {
  const [color, background] = colors[stage ?? 0] ?? ['var(--text-soft)', 'var(--ground)']
  return { color, background }
}
