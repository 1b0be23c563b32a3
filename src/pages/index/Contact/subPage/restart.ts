import { SocialSection } from '@/routeCodes'
import { reLaunch } from '@/shell/navigation'
import type { usePage } from '@/shell/page'
import { buildRoute } from '@/shell/routes'

/** Starts anew at the contact list. When the user is elsewhere by now, in a call perhaps, only this page closes. */
export async function restartAtContacts(page: ReturnType<typeof usePage>) {
  if (page.isShown()) await reLaunch(buildRoute('/pages/index/index', { index: SocialSection.contacts }))
  else await page.back()
}
