import type { RelatedDocument } from '@/api/erp/shared'

/** What the user is asked, or told, before something happens. */
export interface Confirmation {
  title?: string
  subTitle?: string
  desc?: string
  /** The class of a glyph before the title. */
  titleIcon?: string
  cancelText?: string
  confirmText?: string
  /** In the middle of the screen, instead of a sheet at its bottom. */
  isCentered?: boolean
  /** Only to be read: there is no cancel button. */
  isNotice?: boolean
  /** The documents that forbid the action; they are listed, and there is nothing to choose. */
  inTheWay?: RelatedDocument[]
  /** Over that list, when it holds something other than documents. */
  inTheWayTitle?: string
}

export interface OpenConfirmation extends Confirmation {
  answer: (isYes: boolean | undefined) => void
}
