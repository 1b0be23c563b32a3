import { getSimulated } from './answers'
import { PlatformRefusal } from './refusal'

/** Whether there is a native function that installs app packages. A browser has none. */
export const canInstall = async () => Boolean(await getSimulated('installer'))

/** Hands a downloaded app package to the system. */
export async function installPackage(_path: string) {
  if (!(await canInstall())) throw new PlatformRefusal('install:fail cancel')
}
