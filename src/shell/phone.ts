import { version } from '../../package.json'
import { DEVICE, getStorage, setStorage } from './storage'
import { readAgent } from './userAgent'

/** The version name of the installed app. */
export const appVersion = version

/** Made once. It outlasts a logout. */
export function readDeviceId() {
  const id =
    getStorage<string>(DEVICE) ||
    Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(16).padStart(8, '0')).join(
      '',
    )
  setStorage(DEVICE, id)
  return id
}

const device = readAgent(navigator.userAgent, navigator.maxTouchPoints)

interface AgentData {
  getHighEntropyValues(hints: string[]): Promise<{ model?: string }>
}
/** Newer browsers hide the model in the user agent; client hints have the real one. */
void (navigator as { userAgentData?: AgentData }).userAgentData
  ?.getHighEntropyValues(['model'])
  .then(({ model }) => {
    if (model) device.model = model
  })

export const getSystemInfo = () => ({
  ...device,
  screenWidth: screen.width,
  screenHeight: screen.height,
})

/** Opens the dialler with the number. Service codes, which a phone carries out at once, stay out. */
export function dial(phoneNumber: string) {
  location.href = `tel:${phoneNumber.replace(/[^\d+]/g, '')}`
}
