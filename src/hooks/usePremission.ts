/** The runtime permissions of Android phones, by the system's own names. */
import { isGranted, openSettings, requestPermissions } from '@/shell/permissions'
import { getSystemInfo } from '@/shell/phone'

/** -1: denied for good, the system will not ask again. 0: denied this time. */
export async function setPermission(permissions: string[]) {
  if (await hasPermission(permissions)) return true
  const { deniedAlways, deniedPresent } = await requestPermissions(permissions)
  if (deniedAlways.length) return Promise.reject<boolean>(-1)
  if (deniedPresent.length) return Promise.reject<boolean>(0)
  return true
}

/** Looks at the first of them only, as the phone does. */
export const hasPermission = ([permission = '']: string[]) => isGranted(permission)

export const goSystemSetting = openSettings

const AT_LAUNCH = ['SYSTEM_ALERT_WINDOW', 'RECEIVE_BOOT_COMPLETED', 'REORDER_TASKS']

/** A refusal changes nothing. */
export function initAndroidPermission() {
  if (getSystemInfo().osName !== 'Android') return
  for (const name of AT_LAUNCH) setPermission([`android.permission.${name}`]).catch(() => undefined)
}
