import type { PageResult } from '@/api/envelope'
import * as adjustment from '@/api/erp/adjustment'
import type { AdjustmentQuery, AdjustmentRow } from '@/api/erp/adjustment'
import type { DocumentQuery } from '@/api/erp/documents'
import { BusinessUserScope } from '@/api/uac/businessUsers'
import { formatNull } from '@/mixins/commonMixins'
import {
  businessUserFilter,
  dateSorts,
  supplierFilter,
  warehouseFilter,
  type DocumentKind,
} from '../../lists/documents'
import { numberOf, SAVE_PERMISSION, statuses, summarizeGoods } from './rules'

export const adjustments: DocumentKind<AdjustmentRow, PageResult<AdjustmentRow>> = {
  hint: '请输入店仓、商品名称',
  sorts: [
    ...dateSorts,
    // These begin with the oldest.
    { type: 5, name: '过账日期', Subtitle: '（由远到近）' },
    { type: 6, name: '过账日期', Subtitle: '（由近到远）' },
    { type: 7, name: '制单日期', Subtitle: '（由远到近）' },
    { type: 8, name: '制单日期', Subtitle: '（由近到远）' },
  ],
  noSortFlag: 0,
  timing: 'onNextLoad',
  choices: [{ label: '单据状态', field: 'inventoryChangeStatus', options: statuses, count: 'value' }],
  parties: [
    supplierFilter,
    warehouseFilter,
    { ...businessUserFilter(BusinessUserScope.adjustment), field: 'businessUserIds' },
  ],
  load: ({ businessDateStart, businessDateEnd, ...query }: AdjustmentQuery & DocumentQuery) =>
    adjustment.list({
      ...query,
      orderDateBegin: businessDateStart,
      orderDateEnd: businessDateEnd,
    }),
  rowsOf: result => result.list,
  toCard: row => ({
    id: row.id,
    title: row.warehouseName,
    badge: { type: row.inventoryChangeStatus, label: row.inventoryChangeStatusDesc },
    number: formatNull(numberOf(row)),
    lines: [
      [['商品明细', formatNull(summarizeGoods(row))]],
      [
        ['业务员', formatNull(row.orderBusinessUserName)],
        ['业务日期', formatNull(row.orderDate)],
      ],
    ],
    footLabel: '总货值变动',
    footValue: row.totalAmountChangeDesc,
  }),
  totalsOf: () => [],
  viewPage: '/pages/information/store/revision/view',
  newLabel: '新增库存调整单',
  newRoute: '/pages/information/store/revision/form',
  newPermission: SAVE_PERMISSION,
}
