import type { SaveScenes } from '@/api/erp/documents'

/** What a form has open: a document that is not saved yet, a draft, or one that counts already. */
export type FormMode = 'new' | 'draft' | 'posted'

/** The operation code of a save: the document counts from now on, or is kept as a draft. */
export const scenesOf: Record<FormMode, { post: SaveScenes; keep: SaveScenes }> = {
  new: { post: 2, keep: 1 },
  draft: { post: 4, keep: 3 },
  posted: { post: 5, keep: 5 },
}

/** Nothing has to be right yet in a draft. */
export const isDraftSave = (scenes: SaveScenes) => scenes === 1 || scenes === 3
