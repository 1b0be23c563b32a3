import { loadQuietly } from '@/shell/lateCode'
import type { Service } from '../service'
import { connectSdk } from './connection'
import type { SdkModule } from './sdk'

/** The vendor's SDK with the plug-in that uploads files: 700 kB that come with the first login. */
async function loadSdk(): Promise<SdkModule> {
  const { sdk } = await loadQuietly(() => import('./package'))
  return sdk
}

/** `load`: what else answers as the SDK does, for tests. */
export const createSdkService = (sdkAppID: number, load = loadSdk): Service => ({
  connect: connectSdk(sdkAppID, load),
})
