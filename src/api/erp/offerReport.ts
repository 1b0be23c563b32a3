/** Sales reports: a salesperson asks to sell goods of the offer sheet to a customer, and an approver decides. */
import { get, post, postRead } from '../endpoint'
import type { PageRequest, PageResult } from '../envelope'
import type { OfferSheetRow } from './offerSheet'
import type { Figure } from './shared'

export const ReportStatus = { pending: 10, rejected: 20, approved: 30 } as const
export type ReportStatus = (typeof ReportStatus)[keyof typeof ReportStatus]

/** `id` and `version` are those of the sheet's row. */
export interface SalesReportLine extends Partial<OfferSheetRow> {
  id: string
  /** Kilograms. */
  reportNumber: Figure
  /** Yuan for a kilogram. */
  reportAmount: Figure
  totalReportAmount?: Figure
}

export interface StoredReportLine extends SalesReportLine {
  attachmentUrl?: string | null
  /** What the sheet holds now. */
  currentWeight: Figure
  currentWeightDesc: string
  reportNumberDesc: string
  reportAmountDesc: string
  totalAmountDesc: string
}

export interface SalesReport {
  /** Both are empty for a new one. */
  id: string
  version: number | '' | null
  customerId: string
  customerName: string
  memo: string
  /** The totals of all lines. */
  reportNumber: Figure
  reportAmount: Figure
  goodsListDto: SalesReportLine[]
  /** Only a loaded one carries it. */
  reportApprovalStatus?: ReportStatus
}

export interface ReportDetail extends Omit<SalesReport, 'goodsListDto'> {
  version: number | null
  offerGoodsVoList: StoredReportLine[]
  reportNumberDesc: string
  reportAmountDesc: string
  reportDate: string
  orderBusinessUserName: string
  approvalRemark?: string | null
  reportApprovalStatus: ReportStatus
  reportApprovalStatusDesc: string
  auditTime?: string | null
}

export interface ReportRow extends Pick<
  ReportDetail,
  | 'id'
  | 'offerGoodsVoList'
  | 'reportNumberDesc'
  | 'reportAmountDesc'
  | 'reportApprovalStatus'
  | 'reportApprovalStatusDesc'
> {
  /** The names of its goods, joined by commas. */
  goodsName: string
  goodsCount: number
  // Below: the submitter, for approvers.
  businessUserPicUrl?: string
  businessUserName?: string
  phone?: string
  role?: string
}

export interface ReportQuery extends PageRequest {
  orderBy: ''
  /** No status but the place of its tab: 0 all, 1 pending, 2 approved, 3 rejected. */
  reportApprovalStatus: number
  reportDateStart: string
  reportDateEnd: string
}

export interface Decision {
  id: string
  version: number | null
  approvalRemark: string
  auditStatus: typeof ReportStatus.approved | typeof ReportStatus.rejected
}

export const listOwn = postRead<[ReportQuery], PageResult<ReportRow>>('/erp/offer/form/queryReportList')
export const listToDecide = postRead<[ReportQuery], PageResult<ReportRow>>(
  '/erp/offer/form/queryReportAuditList',
)
export const load = get<[id: string], ReportDetail>('/erp/offer/form/queryReportDetail/:id')
export const save = post<[SalesReport], null>('/erp/offer/form/saveReportList')
export const decide = post<[Decision], null>('/erp/offer/form/saveReportAudit')
