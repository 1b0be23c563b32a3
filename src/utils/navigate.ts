/** Navigation for tap handlers that don't await the result. */
import type { Route } from '@/pages'
import * as navigation from '@/shell/navigation'

/** Opens a page on top; `success` gets the opened page's event channel. */
export const jump = (
  url: Route,
  success?: (opened: Awaited<ReturnType<typeof navigation.navigateTo>>) => unknown,
) => void navigation.navigateTo(url).then(opened => success?.(opened))
