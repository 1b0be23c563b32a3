import { DocumentStatus, SaveScenes } from '@/api/erp/documents'

/** What a form has open: a document that is not saved yet, a draft, or a posted one to change or to supplement. */
export type FormMode = 'new' | 'draft' | 'posted' | 'supplement'

/** The operation code of a save by a button, and of one on the way out. */
export const scenesOf: Record<FormMode, { post: SaveScenes; keep: SaveScenes }> = {
  new: { post: SaveScenes.postNew, keep: SaveScenes.newDraft },
  draft: { post: SaveScenes.postDraft, keep: SaveScenes.editDraft },
  posted: { post: SaveScenes.forceChange, keep: SaveScenes.forceChange },
  supplement: { post: SaveScenes.supplement, keep: SaveScenes.supplement },
}

export const isPosted = (mode: FormMode) => mode === 'posted' || mode === 'supplement'

/** Sales and purchases keep their status under different names. */
export const statusOf = (document: { salesOrderStatus?: number; purchaseOrderStatus?: number }) =>
  document.salesOrderStatus ?? document.purchaseOrderStatus

export const isDraft = (document: Parameters<typeof statusOf>[0]) =>
  statusOf(document) === DocumentStatus.draft
