/** The navigation of screens, which wait for nothing. */
import * as navigation from '@/shell/navigation'

/** Goes back a number of pages; `success` runs once the page below is on top. */
export const pageBack = (delta = 1, success?: () => unknown) =>
  void navigation.navigateBack(delta).then(() => success?.())

/** Opens a page on top; `success` gets the opened page's event channel. */
export const jump = (
  url: string,
  success?: (opened: Awaited<ReturnType<typeof navigation.navigateTo>>) => unknown,
) => void navigation.navigateTo(url).then(opened => success?.(opened))

export const redirectTo = (url: string) => void navigation.redirectTo(url)
