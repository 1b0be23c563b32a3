import { CollectionJumpType, MemberTab, PaymentJumpType } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'

const COLLECTION = '/pages/information/financial/collection/add'
const PAYMENT = '/pages/information/financial/payment/add'
const customer = { customerType: MemberTab.customers, isSales: 1 } as const
const supplier = { customerType: MemberTab.suppliers, isSales: 0 } as const

/** The form in which the money for a document is written down. `jumpType` names the list that it leads to. */
export const settleRoutes = {
  spotSale: (invoiceId: string) =>
    buildRoute(COLLECTION, { invoiceId, ...customer, jumpType: CollectionJumpType.toSpotSales }),
  futuresSale: (invoiceId: string) =>
    buildRoute(COLLECTION, { invoiceId, ...customer, jumpType: CollectionJumpType.toFuturesSales }),
  salesReturn: (invoiceId: string) =>
    buildRoute(PAYMENT, { invoiceId, ...customer, jumpType: PaymentJumpType.toSalesReturns }),
  purchase: (invoiceId: string) => buildRoute(PAYMENT, { invoiceId, ...supplier }),
  purchaseReturn: (invoiceId: string) => buildRoute(COLLECTION, { invoiceId, ...supplier }),
}
