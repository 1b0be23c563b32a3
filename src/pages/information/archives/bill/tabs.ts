/** The tabs of the document picker: one for each kind of document that its opener asks for. */
import { BillCategory, type BillFilter, type BillKind } from '@/api/erp/bills'
import { createSorts, type DocumentKind } from '../../lists/documents'
import { futuresPurchases, purchaseReturns, spotPurchases } from '../../lists/purchases'
import { futuresSales, salesReturns, spotSales } from '../../lists/sales'

const tabs: Record<string, [source: DocumentKind, name: string, amount: string, weight?: string]> = {
  '1,1': [futuresPurchases, '期货进货单', '应付金额'],
  '1,2': [futuresSales, '期货销售单', '订单总金额'],
  '2,1': [spotPurchases, '现货进货单', '应付金额'],
  '2,2': [spotSales, '现货销售单', '应付金额'],
  '3,1': [purchaseReturns, '进货退货单', '应收金额', '商品数量'],
  '3,2': [salesReturns, '销售退货单', '应收金额'],
}

function toTab([orderCategory, orderType]: BillKind) {
  const [source, name, amount, weight] = tabs[`${orderCategory},${orderType}`]!
  return {
    source,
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
