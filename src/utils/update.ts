import { isAccepted } from '@/api/envelope'
import { queryNewVersion, type NewVersion } from '@/api/update'
import getConfig from '@/config'
import { canInstall } from '@/shell/installer'
import { navigateTo } from '@/shell/navigation'
import { appVersion, getSystemInfo } from '@/shell/phone'
import { buildRoute } from '@/shell/routes'
import { removeStorage, setStorage } from '@/shell/storage'

/** What the popup reads. */
export type NewVersionInfo = NewVersion & { platform: string }

const KEY = '__kesu__package_info__'

/** The service compares by the installed version's name; this number never changes. */
const VERSION_NUMBER = '10000'

/** Offers a newer version when the service has one. Rejects with "error" when it could not be asked. */
export async function checkAppUpdate() {
  // A browser loads its updates with the page, and a forced one that nobody can install would lock the user out.
  if (!(await canInstall())) return
  const platform = getSystemInfo().osName
  const answer = await queryNewVersion({
    appName: getConfig().APP_NAME,
    appVersionNum: VERSION_NUMBER,
    operatingSystemType: platform === 'iOS' ? 1 : 0,
    versionNum: appVersion,
  }).catch(() => undefined)
  if (!isAccepted(answer)) return Promise.reject('error')
  if (!answer.result?.hasNew) return
  setStorage(KEY, { ...answer.result, platform } satisfies NewVersionInfo)
  try {
    await navigateTo(buildRoute('/pages/upgrade/pages/upgrade-popup', { local_storage_key: KEY }))
  } catch (error) {
    console.error('更新弹框跳转失败', error)
    removeStorage(KEY)
  }
}
