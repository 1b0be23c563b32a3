/** The body of every gateway answer. */
export interface ApiEnvelope<T = unknown> {
  /** 200 is success; 9999100 is a condition that the caller handles itself. */
  code: number
  /** The reason of a refusal, in words for the user. */
  message: string
  result: T
}

export interface PageRequest {
  pageNum?: number
  pageSize?: number
}

export interface PageResult<T> {
  list: T[]
  total?: number
  hasNextPage?: boolean
}

/** The gateway writes ids as numbers or as texts: compare them with `isSameId`. */
export type Id = string | number

export const isSameId = (one: Id | null | undefined, other: Id | null | undefined) =>
  one !== null && one !== undefined && one !== '' && String(one) === String(other ?? '')
