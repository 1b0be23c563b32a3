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
