import type { DrawnLine } from '@/api/erp/documents'
import { DrawScenes, type SourceQuery, type SourceRow } from '@/api/erp/sourceDocuments'
import type { ReceiptsResult } from '../choosers'
import { isGreater, isLess, multiply, round, sum, type DecimalInput } from '@/utils/decimal'

/** A contract's landed price has eight decimals, of which the last may be 0; nobody types that many. */
const isWorkedOut = (price: DecimalInput) => /\.\d{7}/.test(String(price))

/**
 * Undefined while weight or price does not read as a number. A typed price makes an exact amount; what a landed one
 * makes is rounded.
 */
export function computeLineTotal({
  changeWeight,
  changeUnitAmount,
}: Pick<DrawnLine, 'changeWeight' | 'changeUnitAmount'>) {
  const total = multiply(changeWeight, changeUnitAmount)
  return total && isWorkedOut(changeUnitAmount) ? sum([round(total, 2)]) : total
}

/** Whose the sources are that a return is drawn from; it may move to another counterparty. Those of a sale are anybody's. */
export function ownerOf({ scenes, customerId, supplierId }: Omit<SourceQuery, 'goodsId'>) {
  if (scenes === DrawScenes.spotSale) return {}
  return scenes === DrawScenes.salesReturn ? { customerId } : { supplierId }
}

export const sumDraws = (rows: SourceRow[]) => sum(rows.map(({ changeWeight }) => changeWeight))

/** What a line comes to. An amount stays as it was while one of its figures does not read as a number. */
export function deriveAmount(line: DrawnLine) {
  const isPriced = String(line.changeUnitAmount ?? '') !== ''
  line.changeGoodsAmount = isPriced ? (computeLineTotal(line) ?? line.changeGoodsAmount) : ''
}

/** The same for a line that weighs what it draws from its sources. */
export function deriveDrawnLine(line: DrawnLine) {
  const rows = line.associatedDocumentDetails
  line.detailInfo = rows
  for (const row of rows) row.changeWeight ||= 0
  if (rows.length) line.changeWeight = sumDraws(rows) ?? line.changeWeight
  deriveAmount(line)
}

export const sumLines = (lines: DrawnLine[]) => ({
  orderWeight: sum(lines.map(({ changeWeight }) => changeWeight)),
  orderOriginAmount: sum(lines.map(({ changeGoodsAmount }) => changeGoodsAmount)),
})

/** The reason to empty a typed draw, if there is one. Zero passes, so that 0.5 can be typed. */
export function checkDraw(draw: DecimalInput, limit: DecimalInput, scenes?: DrawScenes) {
  if (isGreater(draw, limit))
    return scenes === DrawScenes.salesReturn ? '调用库存不能大于销售数量' : '调用库存不能大于剩余库存'
  if (isLess(draw, 0)) return '调用库存需大于0kg'
}

/** Others may have drawn on it since the weight was typed. */
export const isOverdrawn = ({ currentWeight, changeWeight }: SourceRow) =>
  typeof currentWeight === 'number' && isGreater(changeWeight, currentWeight)

/** The same for what is drawn from the stock that was there at the start. */
export function checkInitialDraw(draw: DecimalInput, initialWeight: DecimalInput) {
  if (isGreater(draw, initialWeight)) return '初始调用库存不能大于初始库存'
  if (isLess(draw, 0)) return '初始调用库存不能小于0kg'
}

/** The same for a typed quantity; only lines that come from another order have a limit. */
export function checkQuantity(weight: DecimalInput, remainingWeight?: DecimalInput) {
  if (remainingWeight !== undefined && isGreater(weight, remainingWeight)) return '销售数量不能大于剩余数量'
  if (isLess(weight, 0)) return '数量不能小于0kg'
}

export const checkUnitPrice = (price: DecimalInput) => (isLess(price, 0) ? '单价不能小于0' : undefined)

/**
 * What each source of a return may give, set once when its lines arrive. What a saved document has drawn may be drawn
 * again; a source without a figure of its stock gives what the line had left.
 */
export function setDrawLimits(lines: DrawnLine[], hasDrawn: boolean) {
  for (const row of lines.flatMap(line => line.associatedDocumentDetails)) {
    const { currentWeight = null, changeWeight } = row
    const limit = sum([currentWeight, hasDrawn || currentWeight === null ? changeWeight : 0])
    row.currentWeight = Number(limit ?? 0)
    // The stock that was there at the start, however the row says so.
    row.originOrderId ??= null
  }
}

/** A new line from a product and its sources; its price is still to be typed. */
export function createLine({ goods, documents, allInventory }: ReceiptsResult): DrawnLine {
  const line: DrawnLine = {
    ...goods,
    changeWeight: allInventory,
    changeUnitAmount: '',
    changeGoodsAmount: '',
    isMore: true,
    associatedDocumentDetails: documents,
  }
  setDrawLimits([line], false)
  return line
}

/** The lines of a saved sale as its form holds them. The gateway has counted what they drew as still there. */
export function openLines(saved: DrawnLine[]) {
  const lines = saved.map(line => ({
    ...line,
    id: line.goodsId,
    isMore: true,
    associatedDocumentDetails: line.associatedDocumentDetails.map(row => ({
      ...row,
      originOrderId: row.purchaseOrderId,
    })),
  }))
  setDrawLimits(lines, false)
  return lines
}
