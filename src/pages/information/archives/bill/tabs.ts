/** The tabs of the document picker: one for each kind of document that its opener asks for. */
import { BillCategory, type BillFilter, type BillKind } from '@/api/erp/bills'
import { createSorts } from '../../lists/documents'

const tabs: Record<string, [name: string, amount: string, weight?: string]> = {
  '1,1': ['期货进货单', '应付金额'],
  '1,2': ['期货销售单', '订单总金额'],
  '2,1': ['现货进货单', '应付金额'],
  '2,2': ['现货销售单', '应付金额'],
  '3,1': ['进货退货单', '应收金额', '商品数量'],
  '3,2': ['销售退货单', '应收金额'],
}

function toTab([orderCategory, orderType]: BillKind) {
  const [name, amount, weight] = tabs[`${orderCategory},${orderType}`]!
  return {
    name,
    kind: { orderCategory, orderType },
    isFutures: orderCategory === BillCategory.futures,
    sorts: createSorts(amount, weight),
  }
}

export type BillTab = ReturnType<typeof toTab>

/** From the route's `type`, a list of pairs. What names no kind is left out. */
export function readTabs(type = ''): BillTab[] {
  const pairs = type.match(/\d\s*,\s*\d/g) ?? []
  return pairs
    .map(pair => pair.split(',').map(Number) as unknown as BillKind)
    .filter(pair => String(pair) in tabs)
    .map(toTab)
}

export const emptyFilter = (warehouseId?: string): BillFilter => ({
  orderStartDate: '',
  orderEndDate: '',
  orderStatus: [],
  orderStage: null,
  businessUserIds: [],
  storageIds: warehouseId ? [warehouseId] : [],
  warehouseName: '',
  sortFlag: null,
})
