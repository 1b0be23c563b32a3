/** The papers of a futures order, by category. */
import { Stage, type AttachmentCategory } from '@/api/erp/futures'

const CATEGORIES = [
  [1, '订购单', Stage.signed],
  [2, '其他附件', Stage.signed],
  [3, '正本', Stage.shipped],
  [4, '报关单', Stage.cleared],
  [5, '检疫证', Stage.cleared],
  [8, '消杀证明', Stage.cleared],
  [7, '核酸检测', Stage.cleared],
  [9, '入库单', Stage.stored],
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

/** They travel with the goods, from the contract to its sales. Orders and other files stay with whom they are from. */
const OF_THE_GOODS = [4, 5, 7, 8, 9]

/** The papers of the goods that a sale lacks are added to its own. */
export const addPapers = (own: readonly AttachmentCategory[], contracts: readonly AttachmentCategory[]) =>
  contracts.reduce<readonly AttachmentCategory[]>(
    (papers, { futuresPurchaseOrderAttachmentType: type, ...category }) => {
      const held = listCategories(papers).find(other => other.futuresPurchaseOrderAttachmentType === type)
      const files = held?.attachmentInfo ?? []
      const added = category.attachmentInfo.filter(({ url }) => !files.some(file => file.url === url))
      return held && added.length && OF_THE_GOODS.includes(type)
        ? replaceCategory(papers, { ...held, attachmentInfo: [...files, ...added] })
        : papers
    },
    own,
  ) as AttachmentCategory[]
