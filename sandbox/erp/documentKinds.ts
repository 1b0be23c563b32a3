/** Where the kinds of documents differ. */

export type SettlementCategory = 'collection' | 'payment'
export type PartnerKind = 'customer' | 'supplier'

interface DocumentKind {
  /** The code by which the app opens its page. */
  documentType: number
  name: string
  /** The letters that its numbers start with. */
  prefix: string
  rights: { save: string; edit: string; remove: string; copy?: string }
}

interface TradeKind extends DocumentKind {
  /** 1: its kilograms come in, -1: they leave. */
  stock: 1 | -1
  /** 1: the customer or we owe more by it, -1: less. */
  debt: 1 | -1 | 0
  partner?: PartnerKind
  settledBy?: SettlementCategory
}

const kind = (
  documentType: number,
  name: string,
  prefix: string,
  area: string,
  [save, edit, remove, copy]: string[],
): DocumentKind => ({
  documentType,
  name,
  prefix,
  rights: {
    save: `erp:${area}:${save}`,
    edit: `erp:${area}:${edit}`,
    remove: `erp:${area}:${remove}`,
    copy: copy && `erp:${area}:${copy}`,
  },
})

const bought = { stock: 1, debt: 1, partner: 'supplier', settledBy: 'payment' } as const
const sold = { stock: -1, debt: 1, partner: 'customer', settledBy: 'collection' } as const

const kinds = {
  purchase: {
    ...kind(10010, '现货进货单', 'JH', 'purchaseOrder', [
      'saveOrEditSpotGoods',
      'editSpotGoods',
      'deleteSpotGoods',
      'copySpotGoodsOrder',
    ]),
    ...bought,
  },
  futuresPurchase: {
    ...kind(10020, '期货进货单', 'QJ', 'purchaseOrder', [
      'saveOrEditFutures',
      'editFutures',
      'deleteFutures',
      'copyFuturesOrder',
    ]),
    ...bought,
  },
  purchaseReturn: {
    ...kind(10031, '进货退货单', 'JT', 'purchaseOrder', [
      'saveOrEditReturns',
      'editReturns',
      'deleteReturnOrder',
    ]),
    stock: -1,
    debt: -1,
    partner: 'supplier',
    settledBy: 'collection',
  },
  sale: {
    ...kind(20010, '现货销售单', 'XS', 'salesOrder', [
      'saveOrEditSpotGoods',
      'editSpot',
      'deleteSpotGoods',
      'copySpotGoodsOrder',
    ]),
    ...sold,
  },
  futuresSale: {
    // The gateway's codes are swapped here: `editFutures` saves, `saveOrEditFutures` changes a posted sale.
    ...kind(20020, '期货销售单', 'QX', 'salesOrder', [
      'editFutures',
      'saveOrEditFutures',
      'deleteFuturesOrder',
    ]),
    ...sold,
  },
  salesReturn: {
    ...kind(20031, '销售退货单', 'XT', 'salesOrder', [
      'saveOrEditReturnOrder',
      'editReturnOrder',
      'deleteReturnOrder',
    ]),
    stock: 1,
    debt: -1,
    partner: 'customer',
    settledBy: 'payment',
  },
  adjustment: {
    ...kind(30010, '库存调整单', 'TZ', 'inventoryChange', [
      'saveInventoryChange',
      'forceSaveInventoryChange',
      'deleteInventoryChange',
    ]),
    stock: 1,
    debt: 0,
  },
} satisfies Record<string, TradeKind>

export type TradeCategory = keyof typeof kinds
export const tradeKinds: Record<TradeCategory, TradeKind> = kinds

const payment = kind(40020, '付款单', 'FK', 'payment', [
  'operateFmPayment',
  'forceOperateFmPayment',
  'deleteFmPaymentByIds',
])

export const documentKinds: Record<TradeCategory | SettlementCategory, DocumentKind> = {
  ...kinds,
  payment,
  // Changing a posted collection needs the permission codes of payments.
  collection: {
    documentType: 40010,
    name: '收款单',
    prefix: 'SK',
    rights: { ...payment.rights, save: 'erp:infund:operateFmInfund' },
  },
}

export const isPurchase = (category: TradeCategory) =>
  category === 'purchase' || category === 'futuresPurchase'
export const isFutures = (category: TradeCategory) =>
  category === 'futuresPurchase' || category === 'futuresSale'
