/** What only a spot sale has: its container numbers are those of its sources until the user types others. */
import type { SalesOrder } from '@/api/erp/salesOrder'

export type SpotSale = SalesOrder & {
  /** What `cntrNo` followed last. It is the form's alone. */
  sourceContainers?: string
}

type Followed = Pick<SpotSale, 'cntrNo' | 'sourceContainers' | 'goodsInfo'>

export function followSources(sale: Followed) {
  const rows = sale.goodsInfo.flatMap(line => line.associatedDocumentDetails)
  const containers = [...new Set(rows.map(({ cntrNo }) => cntrNo).filter(Boolean))].join(',')
  if (containers === sale.sourceContainers) return
  if (!sale.cntrNo || sale.cntrNo === sale.sourceContainers) sale.cntrNo = containers
  sale.sourceContainers = containers
}
