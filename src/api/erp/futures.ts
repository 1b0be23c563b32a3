/** What futures purchases and the sales drawn from them share: stages and papers. */
import { post, postRead } from '../endpoint'
import type { AttachmentFile, Figure, RecordKey } from './shared'

/** In their order. Only a financed order reaches the last. */
export const Stage = {
  signed: 10,
  marginPaid: 20,
  depositPaid: 30,
  shipped: 40,
  balancePaid: 50,
  arrived: 60,
  cleared: 70,
  stored: 80,
  redeemed: 90,
} as const
export type Stage = (typeof Stage)[keyof typeof Stage]

/** The stages as the lists filter them. */
export const StageFlag = { onTheWay: 1, inStock: 2 } as const
export type StageFlag = (typeof StageFlag)[keyof typeof StageFlag]

export const FuturesSide = { purchase: 1, sale: 2 } as const
export type FuturesSide = (typeof FuturesSide)[keyof typeof FuturesSide]

export const stageNames = {
  [Stage.signed]: '已签约',
  [Stage.marginPaid]: '已付保证金',
  [Stage.depositPaid]: '已付定金',
  [Stage.shipped]: '已发货',
  [Stage.balancePaid]: '已付尾款',
  [Stage.arrived]: '已到港',
  [Stage.cleared]: '已清关',
  [Stage.stored]: '已入库',
  [Stage.redeemed]: '已赎单',
} as const

/** The field of a stage's record that holds its date. */
export const stageDateFields = {
  [Stage.signed]: 'stageDate',
  [Stage.marginPaid]: 'marginAmountDate',
  [Stage.depositPaid]: 'depositAmountDate',
  [Stage.shipped]: 'shipDate',
  [Stage.balancePaid]: 'finalPaymentAmountDate',
  [Stage.arrived]: 'arrivalDate',
  [Stage.cleared]: 'customsClearanceDate',
  [Stage.stored]: 'storageDate',
  [Stage.redeemed]: 'redemptionDate',
} as const

/** One kind of papers of a futures order. */
export interface AttachmentCategory {
  /** 1 订购单, 2 其他附件, 3 正本, 4 报关单, 5 检疫证, 7 核酸检测, 8 消杀证明, 9 入库单. */
  futuresPurchaseOrderAttachmentType: number
  futuresPurchaseOrderStage: number
  attachmentInfo: AttachmentFile[]
  name?: string
  /** The number of files in brackets. */
  len?: string | null
}

export interface StageGoods {
  goodsName: string
  countryDesc?: string
  plantNo?: string | null
  weightDesc?: string
  /** US dollars for a kilogram. */
  unitAmountDesc?: string
}

/** A stage that an order has reached. Each stage fills its own date and amount. */
export interface FuturesStageRecord extends Partial<Record<(typeof stageDateFields)[Stage], string | null>> {
  stageType: Stage
  marginAmount?: Figure
  depositAmount?: Figure
  finalPaymentAmount?: Figure
  storageId?: string | null
  storageName?: string | null
  attachmentInfo: AttachmentFile[]
  // Below: what only a loaded record carries.
  id?: string
  stageTypeDesc?: string
  /** When it was recorded, and by whom. */
  stageTime?: string
  creator?: string
  /** On the first record only. */
  goodsInfo?: StageGoods[]
  marginAmountDesc?: string
  depositAmountDesc?: string
  finalPaymentAmountDesc?: string
}

/** What the lists of futures add to the search. */
export interface StageQuery {
  stageType?: number | string | null
  stageTypeFlag?: StageFlag | null
}

/** What a loaded futures order and its row in a list tell about the contract. */
export interface FuturesFacts {
  /** None for a draft. */
  stageType?: Stage | null
  /** "草稿" for a draft. */
  stageTypeDesc?: string
  produceDate?: string | null
  /** 0: the amount due is an estimate. */
  isExactAmount?: 0 | 1
}

/** The stages reached so far, the current one last. */
export const stages = postRead<[{ orderId: string; scenes: FuturesSide }], FuturesStageRecord[]>(
  '/erp/erpPurchaseOrder/queryFuturesFlowStatusById',
)

/** `list` holds the records of all stages up to `stageType`. */
export const changeStage = post<[RecordKey & { stageType: Stage; list: FuturesStageRecord[] }], null>(
  '/erp/erpPurchaseOrder/editFuturesState',
)
