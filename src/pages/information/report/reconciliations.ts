/** Where the reconciliations of customers and of suppliers differ. */
import { reshape, type ApiEnvelope } from '@/api/envelope'
import * as customers from '@/api/erp/customer'
import * as purchaseReport from '@/api/erp/purchaseReport'
import type { DebtPeriod, Sorted } from '@/api/erp/reportQueries'
import * as salesReport from '@/api/erp/salesReport'
import * as suppliers from '@/api/erp/supplier'
import type { TableColumn, TableRow } from '../components/tableRows'
import type { DocumentKind } from '../lists/documents'
import { spotPurchases } from '../lists/purchases'
import { spotSales } from '../lists/sales'
import { column } from './columns'
import type { Request } from './useReport'

export interface ReconciliationKind {
  /** The documents that a debt begins with. */
  source: DocumentKind
  placeholder: string
  /** Of the three totals: at the start, added, at the end. */
  captions: string[]
  columns: TableColumn[]
  /** Of which documents the debt is made. */
  documents: string[]
  /** The rows bear no id: those of the partners that have exactly this name. */
  findPartners: (name: string) => Promise<ApiEnvelope<string[]>>
  load: Request<
    Sorted & { period: DebtPeriod; name: string },
    { totals: (string | undefined)[]; rows: TableRow[] }
  >
}

/** A search for "华联" finds "华联冷链食品", too. */
const ALL_NAMED_ALIKE = { pageNum: 1, pageSize: 200 }

const debt = (title: string, field: string, width?: number) =>
  column('left', title, field, { width, sort: true })

export const customerReconciliation: ReconciliationKind = {
  source: spotSales,
  placeholder: '请输入客户名称',
  captions: ['期初应收(￥)', '本期增加应收(￥）', '期末应收(￥）'],
  columns: [
    column('left', '客户', 'customerName', { isLink: true }),
    debt('期初应收', 'initialInfundDesc'),
    debt('本期增加应收', 'addInfundDesc'),
    debt('期末应收', 'endInfundDesc'),
  ],
  documents: ['现货销售单', '期货销售单', '销售退货单', '收款单', '付款单'],
  findPartners: name =>
    reshape(customers.list({ keyWord: name, ...ALL_NAMED_ALIKE }), ({ customerDisplayVos: { list } }) =>
      list.filter(row => row.customerName === name).map(row => row.customerId),
    ),
  load: ({ period, name, ...sort }) =>
    reshape(salesReport.reconciliation({ dataType: period, keyword: name, ...sort }), result => ({
      totals: [result.initialInfundTotalDesc, result.addInfundTotalDesc, result.endInfundTotalDesc],
      rows: result.customerReconciliationVos,
    })),
}

export const supplierReconciliation: ReconciliationKind = {
  source: spotPurchases,
  placeholder: '请输入供应商名称',
  captions: ['期初应付(￥)', '本期增加应付(￥）', '期末应付(￥）'],
  columns: [
    column('left', '供应商', 'supplierName', { isLink: true }),
    debt('期初应付(¥)', 'beginShouldPayDesc', 125),
    debt('本期增加应付(¥)', 'addShouldPayDesc', 125),
    debt('期末应付(¥)', 'endShouldPayDesc', 125),
  ],
  documents: ['现货进货单', '期货进货单', '进货退货单', '付款单', '收款单'],
  findPartners: name =>
    reshape(suppliers.list({ keyword: name, ...ALL_NAMED_ALIKE }), ({ supplierDisplayVos: { list } }) =>
      list.filter(row => row.supplierName === name).map(row => row.id),
    ),
  load: ({ period, name, ...sort }) =>
    reshape(purchaseReport.reconciliation({ dayType: period, supplierName: name, ...sort }), result => ({
      totals: [result.beginShouldPayDesc, result.addShouldPayDesc, result.endShouldPayDesc],
      rows: result.supplierReconciliationDetailVos,
    })),
}
