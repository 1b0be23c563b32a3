/** Routes with values: one function builds them, one reads them. */
import type { Route, RoutePath } from '@/pages'
import type { NoOtherNames, SentQuery } from '@/queries'

type QueryValue = string | number | boolean | null | undefined
export type Query = Record<string, string>

// Chinese text stays readable; what would end a value or change the route is escaped.
const escape = (value: string) => value.replace(/[%&=#?+\s]/g, encodeURIComponent)

/** Unchecked: for values that were read from a route, and for adding to one. Screens call `buildRoute`. */
export function joinRoute(start: string, query: Record<string, QueryValue> = {}) {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${escape(name)}=${escape(String(value))}`)
  return (pairs.length ? `${start}${start.includes('?') ? '&' : '?'}${pairs.join('&')}` : start) as Route
}

/** A route with the values that `queries.ts` declares for it. Those that are null or absent stay out. */
export const buildRoute = joinRoute as <Path extends RoutePath, const Values extends SentQuery<Path>>(
  path: Path,
  query: Values & NoOtherNames<Path, Values>,
) => Route

function restore(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // written by hand, with a percent sign of its own
  }
}

export function readRoute(url: string): { path: string; query: Query } {
  const start = url.indexOf('?')
  const path = start < 0 ? url : url.slice(0, start)
  const query: Query = {}
  for (const pair of start < 0 ? [] : url.slice(start + 1).split('&')) {
    const [name = '', ...value] = pair.split('=')
    if (name) query[restore(name)] = restore(value.join('='))
  }
  return { path: path.startsWith('/') ? path : `/${path}`, query }
}
