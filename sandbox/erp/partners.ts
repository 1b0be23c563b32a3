/** Customers and suppliers, as documents name them. */
import type { Books, DocumentHead } from './books.ts'
import type { PartnerKind } from './documentKinds.ts'

export const partnersOf = ({ customers, suppliers }: Books, kind: PartnerKind) =>
  kind === 'customer'
    ? customers.map(({ id, customerName }) => ({ id, name: customerName }))
    : suppliers.map(({ id, supplierName }) => ({ id, name: supplierName }))

/** The name that the register has now; the typed one for somebody who is not in it. */
export const partnerNameOf = ({ customers, suppliers }: Books, { partnerId, partnerName }: DocumentHead) =>
  customers.find(({ id }) => id === partnerId)?.customerName ??
  suppliers.find(({ id }) => id === partnerId)?.supplierName ??
  partnerName
