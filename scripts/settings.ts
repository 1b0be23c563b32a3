/** The settings of a deployment, checked before anything is built: a wrong one would only show as a blank app. */
import { environments } from '../src/config/environments.ts'

export type Settings = Record<string, string | undefined>
/** What is wrong with a value; false when it is right. */
type Rule = (value: string) => string | false

const isAddress = (value: string) => /^https?:\/\/[^\s/?#]\S*$/.test(value) && URL.canParse(value)

const address: Rule = value => !isAddress(value) && 'must be an address that begins with http:// or https://'
const root: Rule = value =>
  address(value) ||
  (/[?#]/.test(value) && 'must have no query and no fragment') ||
  (value.endsWith('/') && 'must not end with a slash')
const wholeNumber: Rule = value => !/^\d+$/.test(value) && 'must be a whole number'
const oneOf =
  (...names: string[]): Rule =>
  value =>
    !names.includes(value) && `must be one of ${names.join(', ')}`

const rules: Record<string, Rule> = {
  VITE_ENV: oneOf(...Object.keys(environments)),
  VITE_API_ROOT: root,
  VITE_CRM_API_ROOT: root,
  VITE_UPDATE_ROOT: root,
  VITE_H5_ROOT: root,
  VITE_CDN_VIDEO_ROOT: root,
  VITE_UPLOAD_FILE: address,
  VITE_MAP_ROOT: root,
  VITE_MAP_TILES: value =>
    address(value) ||
    (!['{z}', '{x}', '{y}'].every(part => value.includes(part)) && 'must hold {z}, {x} and {y}'),
  VITE_INVITE_NUMBER: value => !/^\d{8}$/.test(value) && 'must be eight digits',
  VITE_INVITE_IMAGE: address,
  VITE_CLIENT_CREDENTIAL: value =>
    !(/^[\w+/]+=*$/.test(value) && Buffer.from(value, 'base64').includes(':')) &&
    'must be base64 of "name:secret"',
  VITE_HOTLINE: value => !/^\+?[\d -]+$/.test(value) && 'must be a phone number',
  VITE_SDKAPPID: wholeNumber,
  VITE_PUSH_ID: wholeNumber,
  // A service that is added in `src/plugins` is added here, too.
  VITE_IM_SERVICE: oneOf('socket', 'tencent'),
  VITE_CALL_SERVICE: oneOf('webrtc', 'none'),
}

/** One sentence for each wrong setting, without its value, which may be a secret. */
export const findWrongSettings = (settings: Settings) => [
  ...(settings.VITE_IM_SERVICE === 'tencent' && !settings.VITE_SDKAPPID
    ? ['VITE_IM_SERVICE needs VITE_SDKAPPID.']
    : []),
  ...Object.entries(settings).flatMap(([name, value]) => {
    const rule = rules[name]
    if (!rule) return [`${name} is no setting. There are ${Object.keys(rules).join(', ')}.`]
    const fault = value && rule(value)
    return fault ? [`${name} ${fault}.`] : []
  }),
]

/** The hosts that a deployment names. */
export const listOrigins = (settings: Settings) => [
  ...new Set(
    Object.values(settings).flatMap(value => (value && isAddress(value) ? new URL(value).origin : [])),
  ),
]

/** Whoever names a gateway or a credential builds for real users. */
export const isForSandbox = (settings: Settings) =>
  !settings.VITE_API_ROOT && !settings.VITE_CLIENT_CREDENTIAL
