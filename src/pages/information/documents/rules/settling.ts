import { buildRoute } from '@/shell/routes'

const COLLECTION = '/pages/information/financial/collection/add'
const PAYMENT = '/pages/information/financial/payment/add'
const customer = { customerType: 1, isSales: 1 }
const supplier = { customerType: 2, isSales: 0 }

/** The form in which the money for a document is written down. `jumpType` names the list that it leads to. */
export const settleRoutes = {
  spotSale: (invoiceId: string) => buildRoute(COLLECTION, { invoiceId, ...customer, jumpType: 3 }),
  futuresSale: (invoiceId: string) => buildRoute(COLLECTION, { invoiceId, ...customer, jumpType: 4 }),
  salesReturn: (invoiceId: string) => buildRoute(PAYMENT, { invoiceId, ...customer, jumpType: 3 }),
  purchase: (invoiceId: string) => buildRoute(PAYMENT, { invoiceId, ...supplier }),
  purchaseReturn: (invoiceId: string) => buildRoute(COLLECTION, { invoiceId, ...supplier }),
}
