/*
 * Finds what refers to an entry of the books, and turns it into the rows that tell a user what
 * stands in the way. The trades, settlements and combinations are searched anew at each call by
 * id; a document with several matching lines comes once, and an id that nobody names gives an
 * empty list. One search returns the trades themselves instead of such rows.
 */
import type { RelatedDocument } from '../../src/api/erp/shared.ts'
import type { Books, Package, Settlement, Trade } from './books.ts'
import { documentKinds } from './documentKinds.ts'

export function toRelated({ id, category, orderNo }: Trade | Settlement): RelatedDocument {
  const { documentType, name } = documentKinds[category]
  return { documentType, documentTypeDesc: name, documentNo: orderNo, documentId: id }
}

const toRelatedPackage = ({ id, packageNo }: Package): RelatedDocument => ({
  documentType: 11113,
  documentTypeDesc: '组合',
  documentNo: packageNo,
  documentId: id,
})

/** What depends on an entry, and so stands in the way of its change or delete. */
export const relatedTo = {
  product: ({ trades, packages }: Books, id: string) => [
    ...trades.filter(({ lines }) => lines.some(({ goodsId }) => goodsId === id)).map(toRelated),
    ...packages
      .filter(({ erpArchivesPackageGoodsVos: parts }) => parts?.some(part => part.id === id))
      .map(toRelatedPackage),
  ],
  // A draw that names neither purchase nor sale is one on the initial stock, so a document that
  // draws on purchases alone does not count.
  initialStock: ({ trades }: Books, id: string) =>
    trades
      .filter(({ lines }) =>
        lines.some(
          // The draft of a return names its sale alone.
          ({ goodsId, draws }) => goodsId === id && draws.some(draw => !draw.purchaseId && !draw.saleId),
        ),
      )
      .map(toRelated),
  // The id alone is compared, whether it is a customer's or a supplier's.
  partner: ({ trades, settlements }: Books, id: string) =>
    [...trades, ...settlements].filter(({ partnerId }) => partnerId === id).map(toRelated),
  storage: ({ trades }: Books, id: string) =>
    trades.filter(({ storageId }) => storageId === id).map(toRelated),
  account: ({ settlements }: Books, id: string) =>
    settlements.filter(({ accounts }) => accounts.some(({ accountId }) => accountId === id)).map(toRelated),
}

/** The documents that draw on one, drafts among them. */
export const drawingOn = ({ trades }: Books, id: string) =>
  trades.filter(
    ({ lines, purchaseIds }) =>
      purchaseIds?.includes(id) ||
      lines.some(({ draws }) => draws.some(draw => draw.purchaseId === id || draw.saleId === id)),
  )
