import type { BillRow } from '@/api/erp/bills'
import type { ProductLine } from '@/api/erp/documents'
import type { FuturesSale } from '@/api/erp/futuresSale'

/** What a futures sale takes from the purchases that it sells from; quantities and prices are still to be typed. */
export function linkPurchases(bills: BillRow[], lines: ProductLine[]): Partial<FuturesSale> {
  const join = (field: 'orderId' | 'orderNo' | 'cntrNo' | 'produceDate') =>
    bills
      .map(bill => bill[field])
      .filter(Boolean)
      .join(',')
  return {
    purchaseOrderId: join('orderId'),
    purchaseOrderNo: join('orderNo'),
    cabinetNo: join('cntrNo'),
    produceDate: join('produceDate'),
    goodsInfo: lines.map(line => ({
      ...line,
      changeWeight: '',
      changeUnitAmount: '',
      changeGoodsAmount: '',
      associatedDocumentDetails: [],
    })),
  }
}
