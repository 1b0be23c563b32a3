import { version } from '../../package.json'
import { readAgent } from './userAgent'

/** The version name of the installed app. */
export const appVersion = version

const DEVICE = 'device'
const TEN_YEARS = 10 * 365 * 24 * 3600

/** Made once. A cookie, because a logout empties the storage. */
export function readDeviceId() {
  const kept = new RegExp(`(?:^|; )${DEVICE}=(\\w+)`).exec(document.cookie)?.[1]
  const id =
    kept ??
    Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(16).padStart(8, '0')).join(
      '',
    )
  document.cookie = `${DEVICE}=${id}; max-age=${TEN_YEARS}; path=/; samesite=strict`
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
