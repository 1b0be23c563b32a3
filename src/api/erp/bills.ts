/** Posted documents of goods, as the document picker offers them. */
import { postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { DocumentStatus } from './documents'
import type { Figure } from './shared'

export const BillCategory = { futures: 1, spot: 2, returned: 3 } as const
export type BillCategory = (typeof BillCategory)[keyof typeof BillCategory]

export const BillType = { purchase: 1, sale: 2 } as const
export type BillType = (typeof BillType)[keyof typeof BillType]

export type BillKind = readonly [orderCategory: BillCategory, orderType: BillType]

export interface BillFilter {
  orderStartDate: string
  orderEndDate: string
  /** Posted or settled; empty for both. */
  orderStatus: DocumentStatus[]
  /** Futures only: 1 on the way, 2 in stock. */
  orderStage: 1 | 2 | null
  businessUserIds: Id[]
  storageIds: Id[]
  warehouseName?: string
  /** As in the lists of documents. */
  sortFlag: number | null
}

export interface BillQuery extends PageRequest, Partial<BillFilter> {
  orderCategory: BillCategory
  orderType: BillType
  keyword?: string
  /** The customer or supplier; empty for all. */
  ownerId?: Id[]
  /** 1 for settling, 0 for the other uses. */
  isEnd?: number
  /** 1 a futures sale asks, 3 an inventory adjustment; empty for settling. */
  operateSource?: number | ''
}

export interface BillRow {
  orderId: Id
  orderNo: string
  orderDate: string
  orderCategoryDesc: string
  /** 1 for a document of a customer. */
  isSales: 0 | 1
  /** What is still to be settled. */
  originAmount: Figure
  ownerName: string
  stageType?: number | null
  stageTypeDesc?: string
  cntrNo?: string
  produceDate?: string | null
  storageName?: string
  orderWeightDesc?: string
  isSettle?: boolean
}

export const list = postRead<[BillQuery], PageResult<BillRow>>(
  '/erp/fm/infund/querySettleDocumentListWithPage',
)
