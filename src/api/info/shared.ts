/** What the calls of the intelligence service have in common. */
import type { Id, PageRequest } from '../envelope'

export interface CategoryQuery extends PageRequest {
  /** The goods categories that the user follows; none stands for all. */
  goodsCategory: Id[]
}

/** Values of `isAdValue`; any other is no change. */
export const FALL = 1
export const RISE = 2
