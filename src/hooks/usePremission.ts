/** The runtime permissions of Android phones, by the system's own names. */
import { isGranted, openSettings, requestPermissions } from '@/shell/permissions'
import { getSystemInfo } from '@/shell/phone'

/** -1: denied for good, the system will not ask again. 0: denied this time. */
export async function setPermission(permissions: string[]) {
  // The first of them alone, as the phone does.
  if (await isGranted(permissions[0] ?? '')) return true
  const { deniedAlways, deniedPresent } = await requestPermissions(permissions)
  if (deniedAlways.length) return Promise.reject<boolean>(-1)
  if (deniedPresent.length) return Promise.reject<boolean>(0)
  return true
}

export const goSystemSetting = openSettings

const AT_LAUNCH = ['SYSTEM_ALERT_WINDOW', 'RECEIVE_BOOT_COMPLETED', 'REORDER_TASKS']

/** A refusal changes nothing. */
export function initAndroidPermission() {
  if (getSystemInfo().osName !== 'Android') return
  for (const name of AT_LAUNCH) setPermission([`android.permission.${name}`]).catch(() => undefined)
}
