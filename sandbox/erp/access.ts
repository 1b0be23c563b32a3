/**
 * Which page of the menu a role must hold to read what. Changes demand their codes, and reports and offers their
 * pages, where they are served. The registers and the figures of the business tab are every member's.
 */
import * as adjustment from '../../src/api/erp/adjustment.ts'
import * as bills from '../../src/api/erp/bills.ts'
import * as financeReport from '../../src/api/erp/financeReport.ts'
import * as futures from '../../src/api/erp/futures.ts'
import * as futuresPurchase from '../../src/api/erp/futuresPurchase.ts'
import * as futuresSale from '../../src/api/erp/futuresSale.ts'
import * as inventory from '../../src/api/erp/inventory.ts'
import * as operationRecords from '../../src/api/erp/operationRecords.ts'
import * as purchaseOrder from '../../src/api/erp/purchaseOrder.ts'
import * as purchaseReport from '../../src/api/erp/purchaseReport.ts'
import * as purchaseReturn from '../../src/api/erp/purchaseReturn.ts'
import * as salesOrder from '../../src/api/erp/salesOrder.ts'
import * as salesReport from '../../src/api/erp/salesReport.ts'
import * as salesReturn from '../../src/api/erp/salesReturn.ts'
import { collection, payment } from '../../src/api/erp/settlement.ts'
import * as sourceDocuments from '../../src/api/erp/sourceDocuments.ts'
import type { Declaration } from '../../src/api/endpoint.ts'
import type { BusinessMenu } from '../../src/api/uac/rights.ts'
import { BUSINESS_URLS, urlOf } from '../uac/catalog.ts'
import { demandMenu } from '../uac/rights.ts'
import type { BooksContext } from './context.ts'

type Read = { declaration: Declaration }

/** By the page's path below `/pages/information/`. A read that stands under several pages needs one of them. */
const readsOfPages: Partial<Record<BusinessMenu, Read[]>> = {
  'sale/invoice/index': [salesOrder.list],
  'sale/fetures/index': [futuresSale.list, futuresSale.statistics],
  'sale/returnPurchase/index': [salesReturn.list],
  'stock/invoice/index': [purchaseOrder.list],
  'stock/fetures/index': [futuresPurchase.list, futuresPurchase.statistics],
  'stock/returnPurchase/index': [purchaseReturn.list],
  'store/revision/index': [adjustment.list, adjustment.purchaseStock],
  'store/revision/inventoryAnalysis': [inventory.byWarehouse, inventory.byGoods],
  'store/query/index': [inventory.list, inventory.purchases],
  'financial/payment/list': [payment.list],
  'financial/collection/list': [collection.list],
  'report/saleDaily': [salesReport.dailyChart, salesReport.dailyRows],
  'report/salesAnalysis': [salesReport.byGoods, salesReport.byCustomer, salesReport.bySalesman],
  'report/clientReconciliation': [salesReport.reconciliation],
  'report/components/buyDaily': [purchaseReport.dailyChart, purchaseReport.dailyRows],
  'report/buyAnalyse': [purchaseReport.shares, purchaseReport.byGoods, purchaseReport.bySupplier],
  'report/components/supplierAccount': [purchaseReport.reconciliation],
  'statement/businessCircumstance': [financeReport.condition, financeReport.conditionDocuments],
  'statement/assetsLiabilities': [financeReport.balanceSheet],
  'statement/profitAnalysis': [financeReport.profit],
  'statement/accountBalanceStatement': [financeReport.accountBalances, financeReport.accountDays],
  'statement/accountBalance': [financeReport.cashFlow],
}

/** Documents lead to each other across the areas, and reports lead to documents: any page of the business will do. */
const documentReads: Read[] = [
  ...[salesOrder, futuresSale, salesReturn, purchaseOrder, purchaseReturn].flatMap(api => [
    api.load,
    api.settlements,
  ]),
  ...[futuresPurchase, adjustment, payment, collection].map(api => api.load),
  futures.stages,
  operationRecords.list,
  sourceDocuments.purchases,
  sourceDocuments.sales,
  bills.list,
]

export function demandAccess(context: BooksContext) {
  const isAsked = ({ declaration }: Read) => declaration.path === context.path
  const urls = documentReads.some(isAsked)
    ? BUSINESS_URLS
    : Object.entries(readsOfPages).flatMap(([page, reads]) =>
        reads.some(isAsked) ? [urlOf(page as BusinessMenu)] : [],
      )
  if (urls.length) demandMenu(context, ...urls)
  return context
}
