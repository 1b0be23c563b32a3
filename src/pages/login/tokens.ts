import { requestTokens, type Grant } from '@/api/uac/user'
import { clientCredential } from '@/config'
import { getSystemInfo, readDeviceId } from '@/shell/phone'

/** Asks for a session; `deviceId` proves that this phone asked for the code. */
export function askForTokens(grant: Grant, deviceId?: number) {
  const { brand, model } = getSystemInfo()
  return requestTokens.withHeaders({
    noAuth: 1,
    Authorization: `Basic ${clientCredential}`,
    deviceType: brand + model,
    deviceMac: readDeviceId(),
    isPc: 0,
    ...(deviceId && { deviceId }),
  })(grant)
}
