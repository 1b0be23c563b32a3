/** Who may make which call on the books. A call without a row here is refused, so that none is open by oversight. */
import * as account from '../../src/api/erp/account.ts'
import * as adjustment from '../../src/api/erp/adjustment.ts'
import * as bills from '../../src/api/erp/bills.ts'
import * as category from '../../src/api/erp/category.ts'
import * as customer from '../../src/api/erp/customer.ts'
import * as financeReport from '../../src/api/erp/financeReport.ts'
import * as futures from '../../src/api/erp/futures.ts'
import * as futuresPurchase from '../../src/api/erp/futuresPurchase.ts'
import * as futuresSale from '../../src/api/erp/futuresSale.ts'
import * as goods from '../../src/api/erp/goods.ts'
import * as homepage from '../../src/api/erp/homepage.ts'
import * as inventory from '../../src/api/erp/inventory.ts'
import * as memberStatistics from '../../src/api/erp/memberStatistics.ts'
import * as offerReport from '../../src/api/erp/offerReport.ts'
import * as offerSheet from '../../src/api/erp/offerSheet.ts'
import * as operationRecords from '../../src/api/erp/operationRecords.ts'
import * as operationReport from '../../src/api/erp/operationReport.ts'
import * as packages from '../../src/api/erp/package.ts'
import * as productStatistics from '../../src/api/erp/productStatistics.ts'
import * as purchaseOrder from '../../src/api/erp/purchaseOrder.ts'
import * as purchaseReport from '../../src/api/erp/purchaseReport.ts'
import * as purchaseReturn from '../../src/api/erp/purchaseReturn.ts'
import * as salesOrder from '../../src/api/erp/salesOrder.ts'
import * as salesReport from '../../src/api/erp/salesReport.ts'
import * as salesReturn from '../../src/api/erp/salesReturn.ts'
import { collection, payment } from '../../src/api/erp/settlement.ts'
import * as sourceDocuments from '../../src/api/erp/sourceDocuments.ts'
import * as storage from '../../src/api/erp/storage.ts'
import * as supplier from '../../src/api/erp/supplier.ts'
import * as businessUsers from '../../src/api/uac/businessUsers.ts'
import type { Declaration } from '../../src/api/endpoint.ts'
import type { BusinessMenu } from '../../src/api/uac/rights.ts'
import { Refusal } from '../router.ts'
import { BUSINESS_URLS, urlOf } from '../uac/catalog.ts'
import { demandMenu } from '../uac/rights.ts'
import type { BooksContext } from './context.ts'

type Call = { declaration: Declaration }

/** By the page's path below `/pages/information/`. A read that stands under several pages needs one of them. */
const readsOfPages: Partial<Record<BusinessMenu, Call[]>> = {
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
const documentReads: Call[] = [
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

/** The registers, the figures of the business tab and one's own sales reports. */
const everyMembersCalls: Call[] = [
  ...[goods, packages, customer, supplier, storage, account].flatMap(api => [api.list, api.load, api.save]),
  ...[customer, supplier, storage, account].flatMap(api => [api.checkDelete, api.remove]),
  ...[goods, category].flatMap(api => [api.checkRelations, api.remove]),
  goods.checkDuplicate,
  customer.checkName,
  customer.loadAddresses,
  supplier.checkName,
  category.list,
  category.save,
  ...Object.values(productStatistics),
  ...Object.values(memberStatistics),
  homepage.load,
  homepage.save,
  operationReport.sale,
  operationReport.purchase,
  operationReport.manage,
  operationReport.analysis,
  operationReport.holdings,
  operationReport.fund,
  operationReport.inventory,
  businessUsers.list,
  offerReport.listOwn,
]

/** Their handlers demand a right: mostly it depends on the request, as with a draft or a change by force. */
const guardedCalls: Call[] = [
  ...[
    salesOrder,
    futuresSale,
    salesReturn,
    purchaseOrder,
    futuresPurchase,
    purchaseReturn,
    adjustment,
    payment,
    collection,
  ].flatMap(api => [api.save, api.remove]),
  ...[salesOrder, purchaseOrder, futuresPurchase].map(api => api.copy),
  payment.reverse,
  collection.reverse,
  futures.changeStage,
  offerSheet.load,
  offerSheet.save,
  offerReport.load,
  offerReport.save,
  offerReport.listToDecide,
  offerReport.decide,
]

export const NO_ROW = '该接口未配置权限'

export function demandAccess(context: BooksContext) {
  const isAsked = ({ declaration }: Call) => declaration.path === context.path
  if (everyMembersCalls.some(isAsked) || guardedCalls.some(isAsked)) return context
  const urls = documentReads.some(isAsked)
    ? BUSINESS_URLS
    : Object.entries(readsOfPages).flatMap(([page, reads]) =>
        reads.some(isAsked) ? [urlOf(page as BusinessMenu)] : [],
      )
  if (!urls.length) throw new Refusal(NO_ROW)
  demandMenu(context, ...urls)
  return context
}
