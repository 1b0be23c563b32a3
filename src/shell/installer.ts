import { getSimulated } from './answers'
import { PlatformRefusal } from './refusal'

/** Hands a downloaded app package to the system. A browser can't. */
export async function installPackage(_path: string) {
  if (!(await getSimulated('installer'))) throw new PlatformRefusal('install:fail cancel')
}
