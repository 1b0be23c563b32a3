/** Spot sales orders: goods sold out of one warehouse to one customer, drawn from earlier purchases. */
import type { PageRequest } from '../envelope'
import type { AttachmentFile, Figure } from './shared'
import type { SourceRow } from './sourceDocuments'
import { spotOrders } from './spotOrders'

/** 10 draft, 20 posted, 30 settled. */
export type SalesOrderStatus = 10 | 20 | 30

/** 1 new as a draft, 2 post a new one, 3 edited draft stays one, 4 post an edited draft, 5 change a posted one. */
export type SaveScenes = 1 | 2 | 3 | 4 | 5

export interface SalesOrderQuery extends PageRequest {
  keyword?: string | null
  /** Business date 1 newest 2 oldest first, last change 3 and 4, receivable 5 down 6 up, quantity 7 down 8 up. */
  sortFlag?: number | null
  /** Empty for all. */
  salesOrderStatus?: SalesOrderStatus[]
  businessDateStart?: string | null
  businessDateEnd?: string | null
  customerIds?: string[] | null
  orderBusinessUserIds?: string[] | null
  storageIds?: string[]
}

export interface SalesOrderRow {
  id: string
  version?: number
  customerName: string
  orderNo: string
  salesOrderStatus: SalesOrderStatus
  storageName: string
  cntrNo?: string
  orderDate: string
  orderOriginAmountDesc: string
  orderWeightDesc: string
  /** The receivable. */
  orderAmountInfundDesc: string
}

export interface SalesOrderList {
  pageInfo?: { list: SalesOrderRow[]; total?: number; hasNextPage?: boolean }
  totalAmountDesc?: string
}

/** A fee as typed: its kind in free words and its amount. */
export interface FeeLine {
  feeType: string | null
  fee: Figure
  feeDesc?: string
}

/** One product of an order; the product's own descriptive fields travel with it. */
export interface SalesOrderLine {
  /** The product's id, like `goodsId`. */
  id?: string
  goodsId: string
  /** 0 goods, 1 combination. */
  isPackage: 0 | 1
  goodsName: string
  goodsNo?: string
  goodsCategoryDesc?: string
  countryDesc?: string
  plantNo?: string | null
  standard?: string | null
  url?: string
  goodsPhoto?: AttachmentFile | null
  attachmentDtos?: AttachmentFile[]
  scenes?: number
  /** Kilograms that a futures purchase has not sold yet. */
  remainingWeight?: number
  /** Kilograms sold. */
  changeWeight: Figure
  /** Yuan for a kilogram. */
  changeUnitAmount: Figure
  changeGoodsAmount: Figure
  /** Whether the screen shows its source rows. */
  isMore?: boolean
  associatedDocumentDetails?: SourceRow[]
  detailInfo?: SourceRow[]
}

export interface SalesOrder {
  id?: string
  version?: number
  orderNo?: string
  salesOrderStatus?: SalesOrderStatus
  /** Null for a new customer typed by name. */
  customerId: string | null
  customerName: string | null
  storageId: string | null
  storageName: string | null
  goodsInfo: SalesOrderLine[]
  /** Container numbers joined by commas. */
  cntrNo?: string | null
  orderWeight?: Figure
  orderOriginAmount?: Figure
  /** 0.7 sells everything at 70 %. */
  orderDiscount?: Figure
  orderAmountOff?: Figure
  feeInfo?: FeeLine[]
  totalCost?: Figure
  /** The receivable, with 3 decimals. */
  orderAmountInfund?: Figure
  orderDate: string | null
  orderBusinessUserId: string | null
  orderBusinessUserName: string | null
  attachmentInfo?: AttachmentFile[]
  memo?: string | null
  scenes?: SaveScenes
  /** The user wants a new customer although one of this name exists. */
  confirmTheSameNameFlag?: boolean
  // Below: what only a loaded order carries.
  createdTime?: string
  totalFee?: Figure
  feeDetailInfo?: FeeLine[]
  orderWeightDesc?: string
  orderOriginAmountDesc?: string
  orderDiscountDesc?: string
  orderAmountOffDesc?: string
  totalFeeDesc?: string
  orderAmountInfundDesc?: string
  amountToBeSettledDesc?: string
}

/** A collection that settled the order. */
export interface SettlementRow {
  infundOrderNo: string
  infundTime: string
  actualInfundAmountDesc: string
}

export const { list, load, save, remove, copy, settlements } = spotOrders<
  SalesOrder,
  SalesOrderQuery,
  SalesOrderList,
  SettlementRow
>('erpSalesOrder')
