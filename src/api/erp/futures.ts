/** What futures purchases and the sales drawn from them share: stages and papers. */
import { post } from '../endpoint'
import type { AttachmentFile, Figure, RecordKey } from './shared'

/** The gateway's names of the stages, in their order. Only a financed order reaches the last. */
export const stageNames = {
  10: '已签约',
  20: '已付保证金',
  30: '已付定金',
  40: '已发货',
  50: '已付尾款',
  60: '已到港',
  70: '已清关',
  80: '已入库',
  90: '已赎单',
} as const

export type Stage = keyof typeof stageNames

/** The field of a stage's record that holds its date. */
export const stageDateFields = {
  10: 'stageDate',
  20: 'marginAmountDate',
  30: 'depositAmountDate',
  40: 'shipDate',
  50: 'finalPaymentAmountDate',
  60: 'arrivalDate',
  70: 'customsClearanceDate',
  80: 'storageDate',
  90: 'redemptionDate',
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
  /** 1 on the way, 2 in stock. */
  stageTypeFlag?: 1 | 2 | null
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

/** The stages reached so far, the current one last. `scenes` 1 names a purchase, 2 a sale. */
export const stages = post<[{ orderId: string; scenes: 1 | 2 }], FuturesStageRecord[]>(
  '/erp/erpPurchaseOrder/queryFuturesFlowStatusById',
)

/** `list` holds the records of all stages up to `stageType`. */
export const changeStage = post<[RecordKey & { stageType: Stage; list: FuturesStageRecord[] }], null>(
  '/erp/erpPurchaseOrder/editFuturesState',
)
