import { Hono, type Context } from 'hono'
import type { ApiEnvelope } from '../src/api/envelope.ts'
import type { State } from './state.ts'

export type Gateway = Hono<{ Variables: { state: State; userId: string } }>
export type Call = Context<{ Variables: { state: State; userId: string } }>

export const createGateway = (): Gateway => new Hono()

/** The three answers of the gateway: done, refused with words for the user, and a condition that the caller handles. */
export const ok = <T>(c: Context, result: T) =>
  c.json({ code: 200, message: '操作成功', result } satisfies ApiEnvelope<T>)
export const refuse = (c: Context, message: string, code = 500) =>
  c.json({ code, message, result: null } satisfies ApiEnvelope<null>)

/** Where the phone reaches the sandbox; a proxy that ends https says so in a header. */
export function originOf(c: Context) {
  const { protocol, host } = new URL(c.req.url)
  return `${c.req.header('X-Forwarded-Proto') === 'https' ? 'https:' : protocol}//${host}`
}

/** One page of rows, as the gateway cuts them. */
export function pageOf<T>(
  rows: T[],
  { pageNum = 1, pageSize = 10 }: { pageNum?: number; pageSize?: number },
) {
  const list = rows.slice((pageNum - 1) * pageSize, pageNum * pageSize)
  return { list, total: rows.length, pageNum, pageSize, hasNextPage: pageNum * pageSize < rows.length }
}
