/** People and activities around a position. */
import { get, post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { Position } from '../map'
import type { SocialUser } from './shared'

export type NearbyQuery = PageRequest & Position

export interface NearbyPerson extends Position {
  /** In the gateway's words. */
  distance: string
  baseSocialUserVO?: SocialUser | null
}

export interface ActivityFields extends Position {
  activitiesStartDate: string
  activitiesEndDate: string
  content: string
  /** The address. */
  location: string
}

export interface NearbyActivity extends NearbyPerson, ActivityFields {
  id: Id
}

export const queryPeople = postRead<[NearbyQuery], PageResult<NearbyPerson>>(
  '/social/Resources/queryPeopleNearby',
)
export const queryActivities = postRead<[NearbyQuery], PageResult<NearbyActivity>>(
  '/social/Resources/queryActivitiesNearby',
)
export const loadActivity = get<[id: Id], NearbyActivity | null>(
  '/social/Resources/queryActivitiesNearby/:id',
)
export const saveActivity = post<[ActivityFields & { time: string[]; locationName: string }], null>(
  '/social/Resources/saveActivities',
)
