import { postRead } from './endpoint'

/** What the update service knows of the newest version. */
export interface NewVersion {
  hasNew: boolean
  versionNum?: string
  /** What is new, a line for each point. */
  content?: string
  /** The package, or on iOS the app's page in the store. */
  url?: string
  /** The app can't be used without it. */
  isForce?: boolean
}

export interface VersionQuery {
  appName: string
  appVersionNum: string
  /** 1 iOS, 0 everything else. */
  operatingSystemType: 0 | 1
  versionNum: string
}

/** The service has a host of its own. */
export const queryNewVersion = postRead<[VersionQuery], NewVersion | null>('/rest/queryNewVersion', {
  root: 'UPDATE_ROOT',
})
