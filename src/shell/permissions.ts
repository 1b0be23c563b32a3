import { showToast } from './feedback'

/** How the system answers a request, as lists of names. */
export interface PermissionAnswer {
  granted: string[]
  /** This time only. */
  deniedPresent: string[]
  /** The system will not ask again. */
  deniedAlways: string[]
}

interface Guarded {
  name: string
  /** A browser shows its permission prompt only when the API itself is called. */
  use: () => Promise<unknown>
}

const openDevice = async (wanted: MediaStreamConstraints) => {
  const stream = await navigator.mediaDevices.getUserMedia(wanted)
  for (const track of stream.getTracks()) track.stop()
}

/** The permissions that browsers also have; all others count as granted. */
const guarded: Record<string, Guarded> = {
  'android.permission.RECORD_AUDIO': { name: 'microphone', use: () => openDevice({ audio: true }) },
  'android.permission.CAMERA': { name: 'camera', use: () => openDevice({ video: true }) },
}

const readState = ({ name }: Guarded) =>
  navigator.permissions
    ?.query({ name: name as PermissionName })
    .then(({ state }) => state)
    .catch(() => undefined)

export async function isGranted(permission: string) {
  const thing = guarded[permission]
  return !thing || (await readState(thing)) === 'granted'
}

export async function requestPermissions(permissions: string[]): Promise<PermissionAnswer> {
  const answer: PermissionAnswer = { granted: [], deniedPresent: [], deniedAlways: [] }
  for (const permission of permissions) {
    const thing = guarded[permission]
    const isUsable = await Promise.resolve(thing?.use()).then(
      () => true,
      () => false,
    )
    if (isUsable) answer.granted.push(permission)
    else if ((await readState(thing!)) === 'prompt') answer.deniedPresent.push(permission)
    else answer.deniedAlways.push(permission)
  }
  return answer
}

/** A web page can't open the browser's settings. */
export const openSettings = () => showToast('请在系统设置中开启权限')
