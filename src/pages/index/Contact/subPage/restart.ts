import { reLaunch } from '@/shell/navigation'
import type { usePage } from '@/shell/page'

/** Starts anew at the contact list. When the user is elsewhere by now, in a call perhaps, only this page closes. */
export async function restartAtContacts(page: ReturnType<typeof usePage>) {
  if (page.isShown()) await reLaunch('/pages/index/index?index=4')
  else await page.back()
}
