import { environments, type EnvKey } from './environments'

export interface EnvConfig {
  APP_NAME: string
  /** The gateway's origin. */
  API_ROOT: string
  /** The update service's origin; the load test has none. */
  UPDATE_ROOT: string
  CRM_API_ROOT: string
  UPLOAD_FILE: string
  CDN_VIDEO_ROOT: string
  H5_ROOT: string
  /** The origin of the service that knows places by name. */
  MAP_ROOT: string
  /** The address of a tile of a map in GCJ-02, with {z}, {x} and {y}. */
  MAP_TILES: string
  /** What the invite page shows, and the picture that it shares. */
  INVITE_NUMBER: string
  INVITE_IMAGE: string
  /** The phone number of the customer service. */
  HOTLINE: string
  SDKAPPID: number
  PUSH_IOS: number
  PUSH_ANDROID: number
  EXPIRETIME: number
  ENV_NAME: string
  VERSION: string
  FROM: number
}

const settings = import.meta.env
/** A deployment names its hosts when it builds the app (`scripts/settings.ts` checks them). */
const gateway: string = settings.VITE_API_ROOT || location.origin
/** A service without a host of its own stands behind the gateway. */
const host = (setting: string | undefined) => setting || gateway

function createRecord(key: EnvKey): EnvConfig {
  const [ENV_NAME, VERSION] = environments[key]
  const push = Number(settings.VITE_PUSH_ID ?? 0)
  return {
    APP_NAME: '柯素终端',
    API_ROOT: gateway,
    UPDATE_ROOT: key === 'ytest' ? 'null' : host(settings.VITE_UPDATE_ROOT),
    CRM_API_ROOT: host(settings.VITE_CRM_API_ROOT),
    UPLOAD_FILE: settings.VITE_UPLOAD_FILE || `${gateway}/oss/minio/upload`,
    CDN_VIDEO_ROOT: host(settings.VITE_CDN_VIDEO_ROOT),
    H5_ROOT: host(settings.VITE_H5_ROOT),
    MAP_ROOT: host(settings.VITE_MAP_ROOT),
    MAP_TILES: settings.VITE_MAP_TILES || `${host(settings.VITE_MAP_ROOT)}/oss/map/tiles/{z}/{x}/{y}`,
    INVITE_NUMBER: settings.VITE_INVITE_NUMBER || '20260818',
    INVITE_IMAGE: settings.VITE_INVITE_IMAGE || `${location.origin}/static/img/index/invite.png`,
    HOTLINE: settings.VITE_HOTLINE || '400-000-0000',
    SDKAPPID: Number(settings.VITE_SDKAPPID ?? 0),
    PUSH_IOS: push,
    PUSH_ANDROID: push,
    EXPIRETIME: 604800,
    ENV_NAME,
    VERSION,
    FROM: 8,
  }
}

/** The environment that this build is for. */
export const environmentKey = (settings.VITE_ENV || 'prod') as EnvKey

/** What the app presents itself with when it asks for tokens: HTTP Basic, base64 of "name:secret". */
export const clientCredential: string = settings.VITE_CLIENT_CREDENTIAL || btoa('app:sandbox')

const record = createRecord(environmentKey)

export default (): EnvConfig => record
