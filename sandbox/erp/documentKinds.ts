/** Where the kinds of documents differ. */
import type { Permission } from '../../src/api/uac/rights.ts'

export type SettlementCategory = 'collection' | 'payment'
export type PartnerKind = 'customer' | 'supplier'

interface DocumentKind {
  /** The code by which the app opens its page. */
  documentType: number
  name: string
  /** The letters that its numbers start with. */
  prefix: string
  rights: { save: Permission; edit: Permission; remove: Permission; copy?: Permission }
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
  rights: DocumentKind['rights'],
): DocumentKind => ({ documentType, name, prefix, rights })

const bought = { stock: 1, debt: 1, partner: 'supplier', settledBy: 'payment' } as const
const sold = { stock: -1, debt: 1, partner: 'customer', settledBy: 'collection' } as const

const kinds = {
  purchase: {
    ...kind(10010, '现货进货单', 'JH', {
      save: 'erp:purchaseOrder:saveOrEditSpotGoods',
      edit: 'erp:purchaseOrder:editSpotGoods',
      remove: 'erp:purchaseOrder:deleteSpotGoods',
      copy: 'erp:purchaseOrder:copySpotGoodsOrder',
    }),
    ...bought,
  },
  futuresPurchase: {
    ...kind(10020, '期货进货单', 'QJ', {
      save: 'erp:purchaseOrder:saveOrEditFutures',
      edit: 'erp:purchaseOrder:editFutures',
      remove: 'erp:purchaseOrder:deleteFutures',
      copy: 'erp:purchaseOrder:copyFuturesOrder',
    }),
    ...bought,
  },
  purchaseReturn: {
    ...kind(10031, '进货退货单', 'JT', {
      save: 'erp:purchaseOrder:saveOrEditReturns',
      edit: 'erp:purchaseOrder:editReturns',
      remove: 'erp:purchaseOrder:deleteReturnOrder',
    }),
    stock: -1,
    debt: -1,
    partner: 'supplier',
    settledBy: 'collection',
  },
  sale: {
    ...kind(20010, '现货销售单', 'XS', {
      save: 'erp:salesOrder:saveOrEditSpotGoods',
      edit: 'erp:salesOrder:editSpot',
      remove: 'erp:salesOrder:deleteSpotGoods',
      copy: 'erp:salesOrder:copySpotGoodsOrder',
    }),
    ...sold,
  },
  futuresSale: {
    // The gateway's codes are swapped here: `editFutures` saves, `saveOrEditFutures` changes a posted sale.
    ...kind(20020, '期货销售单', 'QX', {
      save: 'erp:salesOrder:editFutures',
      edit: 'erp:salesOrder:saveOrEditFutures',
      remove: 'erp:salesOrder:deleteFuturesOrder',
    }),
    ...sold,
  },
  salesReturn: {
    ...kind(20031, '销售退货单', 'XT', {
      save: 'erp:salesOrder:saveOrEditReturnOrder',
      edit: 'erp:salesOrder:editReturnOrder',
      remove: 'erp:salesOrder:deleteReturnOrder',
    }),
    stock: 1,
    debt: -1,
    partner: 'customer',
    settledBy: 'payment',
  },
  adjustment: {
    ...kind(30010, '库存调整单', 'TZ', {
      save: 'erp:inventoryChange:saveInventoryChange',
      edit: 'erp:inventoryChange:forceSaveInventoryChange',
      remove: 'erp:inventoryChange:deleteInventoryChange',
    }),
    stock: 1,
    debt: 0,
  },
} satisfies Record<string, TradeKind>

export type TradeCategory = keyof typeof kinds
export const tradeKinds: Record<TradeCategory, TradeKind> = kinds

const payment = kind(40020, '付款单', 'FK', {
  save: 'erp:payment:operateFmPayment',
  edit: 'erp:payment:forceOperateFmPayment',
  remove: 'erp:payment:deleteFmPaymentByIds',
})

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
