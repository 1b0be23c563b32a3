/** Navigation for tap handlers that don't await the result. */
import type { Route } from '@/pages'
import * as navigation from '@/shell/navigation'

/** Opens a page on top. */
export const jump = (url: Route) => void navigation.navigateTo(url)
