/** What the documents of goods have in common: sales, purchases, futures and returns. */
import type { Id, PageRequest, PageResult } from '../envelope'
import type { AttachmentFile, Code, Figure, RecordKey } from './shared'
import type { DrawScenes, SourceRow } from './sourceDocuments'

export const DocumentStatus = { draft: 10, posted: 20, settled: 30 } as const
export type DocumentStatus = (typeof DocumentStatus)[keyof typeof DocumentStatus]

/** What a save does. Only a futures order is supplemented. */
export const SaveScenes = {
  newDraft: 1,
  postNew: 2,
  editDraft: 3,
  postDraft: 4,
  forceChange: 5,
  supplement: 6,
} as const
export type SaveScenes = (typeof SaveScenes)[keyof typeof SaveScenes]

export const DeleteScenes = { draft: 1, posted: 2 } as const
export type DeleteScenes = (typeof DeleteScenes)[keyof typeof DeleteScenes]

export type DeleteRequest = RecordKey & { scenes: DeleteScenes }

/** A fee as typed: its kind in free words and its amount. */
export interface FeeLine {
  feeType: string | null
  fee: Figure
  feeDesc?: string
}

/** The search of a list of documents. An empty list of choices stands for all. */
export interface DocumentQuery extends PageRequest {
  keyword?: string | null
  /** Business date 1 newest 2 oldest first, last change 3 and 4, amount due 5 down 6 up, quantity 7 down 8 up. */
  sortFlag?: number | null
  businessDateStart?: string | null
  businessDateEnd?: string | null
  orderBusinessUserIds?: Id[] | null
  storageIds?: Id[]
}

export interface SalesQuery extends DocumentQuery {
  salesOrderStatus?: DocumentStatus[]
  customerIds?: Id[] | null
}

export interface PurchaseQuery extends DocumentQuery {
  purchaseOrderStatus?: DocumentStatus[]
  supplierIds?: Id[] | null
}

export interface DocumentRow {
  id: string
  version?: number
  orderNo: string
  storageName: string
  cntrNo?: string
  orderDate: string
  orderOriginAmountDesc: string
  orderWeightDesc: string
}

export interface SalesRow extends DocumentRow {
  customerName: string
  salesOrderStatus: DocumentStatus
  /** The receivable; of a return, the refund. */
  orderAmountInfundDesc: string
}

export interface PurchaseRow extends DocumentRow {
  supplierName: string
  purchaseOrderStatus: DocumentStatus
  purchaseOrderStatusDesc: string
}

/** A page of orders, and the totals of all that the search found. */
export interface OrderList<Row> {
  pageInfo: PageResult<Row>
  totalAmountDesc?: string
  totalWeightDesc?: string
}

/** The same for returns; those of customers come under this name, too. */
export interface ReturnList<Row> {
  erpPurchaseReturnVos: PageResult<Row>
  totalAmountToBeRefundedDesc?: string
  totalWeightDesc?: string
}

/** The product of a line. Further fields of the row that it was made from travel with it. */
export interface ProductLine {
  /** The product's id, like `goodsId`. */
  id?: string
  goodsId: string
  /** 0 goods, 1 combination. */
  isPackage: 0 | 1
  goodsName?: string
  goodsNo?: string
  goodsCategory?: Code
  goodsCategoryDesc?: string
  countryDesc?: string
  plantNo?: string | null
  standard?: string | null
  url?: string
  goodsPhoto?: AttachmentFile | null
  attachmentDtos?: AttachmentFile[]
  /** The document that a loaded line belongs to. */
  orderId?: string
  /** Kilograms that a purchase still holds. A loaded futures sale counts its own as still there. */
  remainingWeight?: number
}

/** A line of a sale or of a return: its kilograms are drawn from other documents. */
export interface DrawnLine extends ProductLine {
  scenes?: DrawScenes
  changeWeight: Figure
  /** Yuan for a kilogram. */
  changeUnitAmount: Figure
  changeGoodsAmount: Figure
  /** Whether the screen shows its source rows. */
  isMore?: boolean
  /** None on a futures sale. */
  associatedDocumentDetails: SourceRow[]
  detailInfo?: SourceRow[]
}

/** What every document of goods carries. A loaded one goes back whole with the next save. */
export interface GoodsDocument<Line extends ProductLine = ProductLine, Attachment = AttachmentFile> {
  id?: string
  version?: number
  orderNo?: string
  /** A futures order has no warehouse until its goods are stored. */
  storageId?: string | null
  storageName?: string | null
  goodsInfo: Line[]
  /** Container numbers joined by commas. */
  cntrNo?: string | null
  orderWeight?: Figure
  orderOriginAmount?: Figure
  orderDate: string | null
  orderBusinessUserId: string | null
  orderBusinessUserName: string | null
  attachmentInfo?: Attachment[]
  memo?: string | null
  scenes?: SaveScenes
  /** The user wants a new customer or supplier although one of this name exists. */
  confirmTheSameNameFlag?: boolean
  // Below: what only a loaded document carries.
  createdTime?: string
  orderWeightDesc?: string
  orderOriginAmountDesc?: string
  amountToBeSettled?: Figure
  amountToBeSettledDesc?: string
  /** What a collection or a payment without documents is proposed as. */
  infundAmount?: Figure
  paymentAmount?: Figure
}

/** A document whose warehouse the user chooses. */
export interface InWarehouse {
  storageId: string | null
  storageName: string | null
}

/** What every document but the futures purchase adds to the amount of its lines. */
export interface DiscountAndFees {
  /** 0.7 trades everything at 70 %. */
  orderDiscount?: Figure
  orderAmountOff?: Figure
  feeInfo?: FeeLine[]
  /** The sum of the fees, as a form holds it. */
  totalCost?: Figure
  // Below: what only a loaded document carries.
  totalFee?: Figure
  feeDetailInfo?: FeeLine[]
  orderDiscountDesc?: string
  orderAmountOffDesc?: string
  totalFeeDesc?: string
}

export interface CustomerSide {
  /** Null for a new customer typed by name. */
  customerId: string | null
  customerName: string | null
  salesOrderStatus?: DocumentStatus
  /** The receivable; of a return, the refund. With 3 decimals. */
  orderAmountInfund?: Figure
  orderAmountInfundDesc?: string
}

export interface SupplierSide {
  /** Null for a new supplier typed by name. */
  supplierId: string | null
  supplierName: string | null
  purchaseOrderStatus?: DocumentStatus
  /** The payable; of a return, the refund. */
  orderAmountPayment?: Figure
  orderAmountPaymentDesc?: string
}

/** A collection, with what it settled of one document. */
export interface BilledCollection {
  infundOrderNo: string
  infundTime: string
  actualInfundAmount: Figure
  actualInfundAmountDesc: string
}

/** A payment, with what it settled of one document. */
export interface BilledPayment {
  paymentOrderNo: string
  payTime: string
  actualPayAmountDesc: string
}
