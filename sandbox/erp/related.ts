import type { RelatedDocument } from '../../src/api/erp/shared.ts'
import type { Books, Package, Settlement, Trade } from './books.ts'

const kinds = {
  purchase: [10010, '现货进货单'],
  sale: [20010, '现货销售单'],
  collection: [40010, '收款单'],
  payment: [40020, '付款单'],
} as const

const toRelated =
  (kind: keyof typeof kinds) =>
  ({ id, orderNo }: Trade | Settlement): RelatedDocument => {
    const [documentType, documentTypeDesc] = kinds[kind]
    return { documentType, documentTypeDesc, documentNo: orderNo, documentId: id }
  }

const toRelatedPackage = ({ id, packageNo }: Package): RelatedDocument => ({
  documentType: 11113,
  documentTypeDesc: '组合',
  documentNo: packageNo,
  documentId: id,
})

const tradesWhere = ({ purchases, sales }: Books, test: (trade: Trade) => boolean) => [
  ...purchases.filter(test).map(toRelated('purchase')),
  ...sales.filter(test).map(toRelated('sale')),
]

const settlementsWhere = ({ collections, payments }: Books, test: (settlement: Settlement) => boolean) => [
  ...collections.filter(test).map(toRelated('collection')),
  ...payments.filter(test).map(toRelated('payment')),
]

/** What depends on an entry, and so stands in the way of its change or delete. */
export const relatedTo = {
  product: (books: Books, id: string) => [
    ...tradesWhere(books, ({ lines }) => lines.some(({ goodsId }) => goodsId === id)),
    ...books.packages
      .filter(({ erpArchivesPackageGoodsVos: parts }) => parts?.some(part => part.id === id))
      .map(toRelatedPackage),
  ],
  partner: (books: Books, id: string) => [
    ...tradesWhere(books, ({ partnerId }) => partnerId === id),
    ...settlementsWhere(books, ({ partnerId }) => partnerId === id),
  ],
  storage: (books: Books, id: string) => tradesWhere(books, ({ storageId }) => storageId === id),
  account: (books: Books, id: string) => settlementsWhere(books, ({ accountId }) => accountId === id),
  trade: (books: Books, id: string) => [
    ...books.sales
      .filter(({ lines }) => lines.some(({ draws }) => draws.some(({ purchaseId }) => purchaseId === id)))
      .map(toRelated('sale')),
    ...settlementsWhere(books, ({ tradeId }) => tradeId === id),
  ],
}
