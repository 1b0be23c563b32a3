import {
  SettlementStatus,
  type SettlementList,
  type SettlementQuery,
  type SettlementRow,
} from '@/api/erp/settlement'
import { formatNull } from '@/mixins/commonMixins'
import { createMemberChooser } from '../choosers'
import { businessUserFilter, createSorts, type DocumentKind, type PartyFilter } from '../lists/documents'
import type { SettlementKind } from './kinds'

/** What the list's frame asks with: its own names for the dates, and numbers for its choices. */
type ListQuery = Omit<SettlementQuery, 'isOrderRel'> & {
  businessDateStart?: string
  businessDateEnd?: string
  isOrderRel?: number | null
}

const statusFilter = {
  label: '单据状态',
  field: 'settlementStatuses',
  options: [
    { value: SettlementStatus.draft, label: '草稿' },
    { value: SettlementStatus.posted, label: '已过账' },
    { value: SettlementStatus.reversed, label: '已红冲' },
  ],
}

const modeFilter = {
  label: '结算类型',
  field: 'isOrderRel',
  options: [
    { value: 1, label: '按单结算' },
    { value: 0, label: '非按单结算' },
  ],
  count: 'value',
} as const

function partnerFilter(label: string): PartyFilter {
  const chooseMembers = createMemberChooser()
  return {
    label,
    field: 'partnerIds',
    isPartner: true,
    choose: async ids => (await chooseMembers(ids))?.map(({ id }) => id),
  }
}

export const listOf = ({
  api,
  word,
  ...kind
}: SettlementKind): DocumentKind<SettlementRow, SettlementList> => ({
  hint: '请输入供应商、客户',
  sorts: createSorts(`${word}金额`).slice(0, 6),
  noSortFlag: 0,
  timing: 'onNextLoad',
  choices: [statusFilter, modeFilter],
  parties: [
    partnerFilter(kind.partnerFilter),
    { ...businessUserFilter(kind.businessUsers), field: 'businessUserIds' },
  ],
  load({ businessDateStart: startDate, businessDateEnd: endDate, isOrderRel = null, ...query }: ListQuery) {
    return api.list({
      ...query,
      startDate,
      endDate,
      isOrderRel: isOrderRel === null ? null : isOrderRel === 1,
    })
  },
  rowsOf: result => result.settlementPage.list,
  toCard: row => ({
    id: row.id,
    title: row.partnerName,
    badge: { type: row.settlementStatus, label: row.settlementStatusDesc },
    lines: [
      [['单据编号', formatNull(row.settlementNo)]],
      [
        ['业务日期', formatNull(row.settlementDate)],
        ['业务员', formatNull(row.businessUserName)],
      ],
    ],
    footLabel: `${word}总金额`,
    footValue: `￥${row.totalAmountDesc || 0}`,
  }),
  totalsOf: result => [[`${word}合计：`, `￥${result.grandTotalDesc || 0}`]],
  viewPage: kind.page,
  newLabel: `新增${word}单`,
  newRoute: kind.form,
  newPermission: kind.permission,
})
