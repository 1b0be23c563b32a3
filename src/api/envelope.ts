/** The body of every gateway answer. */
export interface ApiEnvelope<T = unknown> {
  /** 200 when accepted: test it with `isAccepted`. */
  code: number
  /** The reason of a refusal, in words for the user. */
  message: string
  /** The gateway's own message, where a screen's text has taken its place in `message`. */
  reason?: string
  result: T | null
}

/** The code of a refusal that the caller handles itself: a name is taken, a WeChat account has no number yet. */
export const FOR_CALLER = 9999100

export interface Accepted<T> extends ApiEnvelope<T> {
  code: 200
  result: T
}

/** Shows no message itself: the hooks do, or `accepted` in `utils/refusals`. */
export const isAccepted = <T>(answer: ApiEnvelope<T> | null | undefined): answer is Accepted<T> =>
  answer?.code === 200

/** An accepted answer made on this phone: of several requests, or of none. */
export const acceptedWith = <T>(result: T): Accepted<T> => ({ code: 200, message: '', result })

/** The same answer with another result, read from its own. A refusal or a missing result stays as it is. */
export async function reshape<Given, Result>(
  request: Promise<ApiEnvelope<Given>>,
  read: (result: Given & {}) => Result,
): Promise<ApiEnvelope<Result>> {
  const answer = await request
  return { ...answer, result: isAccepted(answer) && answer.result ? read(answer.result) : null }
}

/** Stands for an accepted answer that lacks the record which was asked for. */
export const noResult: ApiEnvelope<never> = { code: -1, message: '获取信息失败', result: null }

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
