/** Spot purchase orders: goods bought from one supplier into one warehouse. Sales draw on them. */
import type { PageRequest } from '../envelope'
import type { FeeLine, SaveScenes } from './salesOrder'
import type { AttachmentFile, Figure } from './shared'
import { spotOrders } from './spotOrders'

/** 10 draft, 20 posted, 30 settled. */
export type PurchaseOrderStatus = 10 | 20 | 30

export interface PurchaseOrderQuery extends PageRequest {
  keyword?: string
  /** Business date 1 newest 2 oldest first, last change 3 and 4, payable 5 down 6 up, quantity 7 down 8 up. */
  sortFlag?: number | null
  /** Empty for all. */
  purchaseOrderStatus?: PurchaseOrderStatus[]
  businessDateStart?: string
  businessDateEnd?: string
  supplierIds?: string[]
  storageIds?: string[]
  orderBusinessUserIds?: string[]
}

export interface PurchaseOrderRow {
  id: string
  supplierName: string
  purchaseOrderStatus: PurchaseOrderStatus
  purchaseOrderStatusDesc: string
  orderNo: string
  cntrNo?: string
  storageName: string
  orderDate: string
  orderAmountPaymentDesc: string
  orderOriginAmountDesc: string
  orderWeightDesc: string
  /** What no sale has drawn yet. */
  remainingWeightDesc: string
}

export interface PurchaseOrderList {
  pageInfo?: { list: PurchaseOrderRow[]; total?: number; hasNextPage?: boolean }
  totalAmountDesc?: string
  totalWeightDesc?: string
}

export interface PurchaseOrderLine {
  goodsId: string
  /** 0 goods, 1 combination. */
  isPackage: 0 | 1
  goodsName?: string
  goodsNo?: string
  countryDesc?: string
  plantNo?: string | null
  standard?: string | null
  goodsPhoto?: AttachmentFile | null
  purchaseWeight: Figure
  purchaseUnitAmount: Figure
  purchaseGoodsAmount: Figure
  // Below: what only a loaded order carries.
  remainingWeight?: number
  purchaseWeightDesc?: string
  purchaseUnitAmountDesc?: string
  remainingWeightDesc?: string
  /** Cost with its share of discount and fees. */
  finalPurchaseGoodsAmount?: number
  finalPurchaseGoodsAmountDesc?: string
  residualValueDesc?: string
}

export interface PurchaseOrder {
  id?: string
  version?: number
  orderNo?: string
  purchaseOrderStatus?: PurchaseOrderStatus
  /** Null for a new supplier typed by name. */
  supplierId: string | null
  supplierName: string | null
  storageId: string | null
  storageName: string | null
  cntrNo?: string | null
  goodsInfo: PurchaseOrderLine[]
  orderWeight?: Figure
  orderOriginAmount?: Figure
  orderDiscount?: Figure
  orderAmountOff?: Figure
  feeInfo?: FeeLine[]
  orderAmountPayment?: Figure
  orderDate: string | null
  orderBusinessUserId: string | null
  orderBusinessUserName: string | null
  attachmentInfo?: AttachmentFile[]
  memo?: string | null
  scenes?: SaveScenes
  confirmTheSameNameFlag?: boolean
  // Below: what only a loaded order carries.
  createdTime?: string
  feeDetailInfo?: FeeLine[]
  orderWeightDesc?: string
  orderOriginAmountDesc?: string
  orderAmountOffDesc?: string
  totalFeeDesc?: string
  orderAmountPaymentDesc?: string
  amountToBeSettledDesc?: string
}

/** A payment that settled the order. */
export interface PaymentRow {
  paymentOrderNo: string
  payTime: string
  actualPayAmountDesc: string
}

export const { list, load, save, remove, copy, settlements } = spotOrders<
  PurchaseOrder,
  PurchaseOrderQuery,
  PurchaseOrderList,
  PaymentRow
>('erpPurchaseOrder')
