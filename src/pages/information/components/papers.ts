/** The papers of a futures order, by category. */
import type { AttachmentCategory } from '@/api/erp/futures'

const CATEGORIES = [
  [1, '订购单', 10],
  [2, '其他附件', 10],
  [3, '正本', 40],
  [4, '报关单', 70],
  [5, '检疫证', 70],
  [8, '消杀证明', 70],
  [7, '核酸检测', 70],
  [9, '入库单', 80],
] as const

/** All categories in their order, each with the order's own record where it has one; the last of a kind counts. */
export const listCategories = (saved: readonly AttachmentCategory[]): AttachmentCategory[] =>
  CATEGORIES.map(([type, name, stage]) => {
    const record = saved.findLast(other => other.futuresPurchaseOrderAttachmentType === type)
    const attachmentInfo = record?.attachmentInfo ?? []
    return {
      futuresPurchaseOrderStage: stage,
      ...record,
      futuresPurchaseOrderAttachmentType: type,
      name,
      attachmentInfo,
      len: attachmentInfo.length ? `（${attachmentInfo.length}）` : null,
    }
  })

/** The categories that hold files once one of them has been edited. */
export const replaceCategory = (saved: readonly AttachmentCategory[], edited: AttachmentCategory) =>
  listCategories([...saved, edited]).filter(({ len }) => len)
