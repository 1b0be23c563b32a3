import type { DrawnLine } from '@/api/erp/documents'
import { chooseProductWithReceipts, type ReceiptsScope } from '../choosers'
import { createLine } from '../components/lines'

/** Lets the user choose a product and its sources, and appends the line. False when he left without choosing. */
export async function addDrawnLine(lines: DrawnLine[], scope: ReceiptsScope, { isMore = false } = {}) {
  const chosen = await chooseProductWithReceipts(
    lines.map(({ goodsId }) => goodsId),
    scope,
  )
  if (chosen) lines.push({ ...createLine(chosen), isMore })
  return Boolean(chosen)
}
