/** Futures purchase orders: contracts in US dollars. Their stages are in `futures`, their payments in `purchaseOrder`. */
import { get, post, postRead } from '../endpoint'
import type {
  DeleteRequest,
  GoodsDocument,
  OrderList,
  ProductLine,
  PurchaseQuery,
  PurchaseRow,
  SupplierSide,
} from './documents'
import type { AttachmentCategory, FuturesFacts, StageQuery } from './futures'
import type { Code, DocumentReply, Figure } from './shared'

export interface FuturesPurchaseLine extends ProductLine {
  purchaseWeight: Figure
  /** US dollars for a kilogram. */
  foreignCurrencyUnitPrice: Figure
  foreignCurrencyPurchaseAmount: Figure
  // Below: what only a loaded order carries.
  /** Yuan for a kilogram, landed, where the gateway tells it. */
  purchaseUnitAmount?: Figure
  purchaseWeightDesc?: string
  remainingWeightDesc?: string
  foreignCurrencyUnitPriceDesc?: string
  foreignCurrencyPurchaseAmountDesc?: string
}

/** What the payable is made of: the three rates while it is an estimate, the three amounts once it is exact. */
export interface LandedCost {
  isExactAmount: 0 | 1
  /** Yuan for a dollar. */
  currentRate: Figure
  /** In per cent. */
  tariffRate: Figure
  vatRate: Figure
  depositAmount: Figure
  finalPaymentAmount: Figure
  tax: Figure
  otherFeeAmount: Figure
}

type LandedCostTexts = { [Field in Exclude<keyof LandedCost, 'isExactAmount'> as `${Field}Desc`]?: string }

export interface FuturesPurchase
  extends
    GoodsDocument<FuturesPurchaseLine, AttachmentCategory>,
    SupplierSide,
    Omit<FuturesFacts, 'isExactAmount'>,
    LandedCost,
    LandedCostTexts {
  /** A key of the dictionary `goods_country`. */
  country: Code | null
  /** Bought on somebody's behalf. */
  isNeedCg: 0 | 1
  /** Financed. */
  isNeedJr: 0 | 1
  futuresPurchaseOrderStage?: number
  // Below: what only a loaded order carries.
  countryDesc?: string
  paidAmount?: number
}

export interface FuturesPurchaseRow extends PurchaseRow, FuturesFacts {
  orderAmountPaymentDesc: string
  /** How far it is settled, in words. */
  billingStatusDesc: string
}

export type FuturesPurchaseList = OrderList<FuturesPurchaseRow>

export interface FuturesPurchaseStatistics {
  totalNumberOnWayDesc?: string
  /** In US dollars. */
  totalValueOnWayDesc?: string
  totalOrderQuantityOnWayDesc?: string
}

/** The list has no filter for these, and always sends them empty. */
interface UnusedFilters {
  storageId?: string[]
  orderBy?: ''
  scenes?: ''
}

export const list = postRead<[PurchaseQuery & StageQuery & UnusedFilters], FuturesPurchaseList>(
  '/erp/erpPurchaseOrder/queryFuturesPageList',
)

/** All that is on the way, whatever the list's filters are. */
export const statistics = postRead<[], FuturesPurchaseStatistics | null>(
  '/erp/erpPurchaseOrder/queryFuturesPageStatistics',
)

export const load = get<[id: string], FuturesPurchase>('/erp/erpPurchaseOrder/queryFuturesDetailById/:id')

/** Also the supplement, by its `scenes`. */
export const save = post<[FuturesPurchase], DocumentReply | null>('/erp/erpPurchaseOrder/saveOrEditFutures')

export const remove = post<[DeleteRequest], DocumentReply | null>('/erp/erpPurchaseOrder/deleteFutures')

/** Makes a new draft of the same content. */
export const copy = post<[id: string], null>('/erp/erpPurchaseOrder/copyFuturesOrder/:id')
