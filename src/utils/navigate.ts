/** The navigation of screens, which wait for nothing. */
import * as navigation from '@/shell/navigation'

/** Opens a page on top; `success` gets the opened page's event channel. */
export const jump = (
  url: string,
  success?: (opened: Awaited<ReturnType<typeof navigation.navigateTo>>) => unknown,
) => void navigation.navigateTo(url).then(opened => success?.(opened))
