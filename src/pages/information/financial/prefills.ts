/** What a form starts with: a document to settle, a counterparty, or a saved record. */
import { acceptedWith } from '@/api/envelope'
import * as customer from '@/api/erp/customer'
import type { CustomerSide, GoodsDocument, ProductLine, SupplierSide } from '@/api/erp/documents'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import { SettlementStatus, type SettlementApi, type SettlementDetail } from '@/api/erp/settlement'
import * as supplier from '@/api/erp/supplier'
import { withTexts } from '@/utils/refusals'
import { startFrom, type SourceLoader } from '../documents/formKind'
import type { SettlementDraft } from './rules'

export type Start = SettlementDraft & Pick<SettlementDetail, 'proposedAmount'>
export type Prefill = SourceLoader<Start>

type Order = GoodsDocument<ProductLine> & Partial<CustomerSide & SupplierSide>

/** One line that settles all that is open. */
function settleWhole(order: Order, orderCategoryDesc: string, isCustomer: boolean): Partial<Start> {
  const open = Number(order.amountToBeSettled ?? order.orderAmountInfund ?? 0)
  const line = {
    isSales: isCustomer,
    orderId: order.id ?? '',
    orderNo: order.orderNo ?? '',
    orderDate: order.orderDate ?? '',
    orderCategoryDesc,
  }
  return {
    settledOrders: [{ ...line, originAmount: open, settledAmount: open }],
    isCustomer,
    partnerId: isCustomer ? order.customerId : order.supplierId,
    partnerName: (isCustomer ? order.customerName : order.supplierName) ?? '',
    businessUserId: order.orderBusinessUserId,
    businessUserName: order.orderBusinessUserName ?? '',
    proposedAmount: order.infundAmount ?? order.paymentAmount,
  }
}

export const fromSale = (name: string): Prefill =>
  startFrom(salesOrder.load, order => settleWhole(order, name, true))

export const fromSalesReturn: Prefill = startFrom(salesReturn.load, order =>
  settleWhole(order, '销售退货单', true),
)

/** Only a futures purchase has a stage. */
export const fromPurchase: Prefill = startFrom(purchaseOrder.load, order =>
  settleWhole(order, order.stageType ? '期货进货单' : '现货进货单', false),
)

export const fromPurchaseReturn: Prefill = startFrom(purchaseReturn.load, order =>
  settleWhole(order, '进货退货单', false),
)

/** When the gateway refuses, the counterparty is left to be chosen. */
const orBlank =
  (prefill: Prefill): Prefill =>
  async id =>
    acceptedWith((await prefill(id)).result ?? {})

export const fromCustomer = orBlank(
  startFrom(customer.load, ({ id, customerName, amount }) => ({
    partnerId: id,
    partnerName: customerName ?? '',
    isCustomer: true,
    proposedAmount: amount,
  })),
)

export const fromSupplier = orBlank(
  startFrom(supplier.load, ({ id, supplierName, amount }) => ({
    partnerId: id,
    partnerName: supplierName ?? '',
    isCustomer: false,
    proposedAmount: amount,
  })),
)

export const loadSettlement = (api: SettlementApi, id: string) => withTexts(api.load(id), '获取信息失败')

/** One that is reversed can't be changed any more. */
async function loadChangeable(api: SettlementApi, id: string): ReturnType<typeof loadSettlement> {
  const answer = await loadSettlement(api, id)
  const isReversed = Number(answer.result?.settlementStatus) === SettlementStatus.reversed
  return isReversed ? { code: -1, message: '单据已红冲', result: null } : answer
}

export const fromSaved = (api: SettlementApi): Prefill =>
  startFrom(
    id => loadChangeable(api, id),
    ({ loadedOrders: settledOrders, accountVos, ...record }) => ({
      ...record,
      // The gateway's own sum of a payment would contradict an edited total.
      actualPaymentAmount: undefined,
      settledOrders,
      accountDtos: accountVos.map(({ accountId, accountName, amount }) => ({
        accountId,
        accountName,
        amount,
      })),
    }),
  )
