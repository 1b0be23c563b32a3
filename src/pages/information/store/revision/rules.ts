/** Between an adjustment as the gateway keeps it and as its screens show it. */
import {
  AdjustmentStatus,
  type AdjustedPurchase,
  type Adjustment,
  type AdjustmentHead,
  type AdjustmentLine,
  type AdjustmentRequest,
  type AdjustmentRow,
} from '@/api/erp/adjustment'
import type { AttachmentFile } from '@/api/erp/shared'
import { textEllipsis } from '@/mixins/commonMixins'
import { demand } from '@/utils/checks'
import { isGreater } from '@/utils/decimal'

export const SAVE_PERMISSION = 'erp:inventoryChange:saveInventoryChange'
export const CHANGE_PERMISSION = 'erp:inventoryChange:forceSaveInventoryChange'

export const statuses = [
  { value: AdjustmentStatus.draft, label: '草稿' },
  { value: AdjustmentStatus.posted, label: '已过账' },
]

export const isDraft = ({ inventoryChangeStatus }: Pick<Adjustment, 'inventoryChangeStatus'>) =>
  Number(inventoryChangeStatus) === AdjustmentStatus.draft

/** A draft shows no number, even when it has one. */
export const numberOf = (adjustment: Pick<Adjustment, 'inventoryChangeStatus' | 'changeNo'>) =>
  isDraft(adjustment) ? '' : adjustment.changeNo

export const isIncrease = ({ isAdd, changeWeight }: AdjustmentLine) => isAdd ?? isGreater(changeWeight, 0)

export function summarizeGoods({ goodsDetail, count }: Pick<AdjustmentRow, 'goodsDetail' | 'count'>) {
  const isCut = goodsDetail.length > 16
  return textEllipsis(goodsDetail, 16) + (isCut && count > 1 ? `等${count}种商品` : '')
}

/** The form keeps the lines with their purchases: the gateway gets the lines alone. */
export interface AdjustmentForm extends AdjustmentHead {
  purchases: AdjustedPurchase[]
  attachments: AttachmentFile[]
}

export const purchaseIdOf = ({ purchaseOrderId, id }: AdjustedPurchase) => purchaseOrderId ?? id

export const toForm = ({ orderDetailVos, attachmentList, ...head }: Adjustment): AdjustmentForm => ({
  ...head,
  purchases: orderDetailVos,
  attachments: attachmentList,
})

export const toRequest = (
  { purchases, ...head }: AdjustmentForm,
  inventoryChangeStatus: AdjustmentStatus,
  isForced: boolean,
): AdjustmentRequest => ({
  ...head,
  inventoryChangeStatus,
  isModify: isForced ? 1 : 0,
  goodDetailList: purchases.flatMap(({ goodDetailVos }) => goodDetailVos),
})

/** A draft may lack all of it. */
export const postingChecks = [
  demand('warehouseId', '请添加店仓'),
  demand('purchases', '请添加单据'),
  demand('orderBusinessUserId', '请添加业务员'),
]
