/** Finding partners by their tags, or by the numbers of the address book. */
import { postRead } from '../endpoint'
import type { SocialUser } from '../social/shared'
import type { UserProfile } from './user'

export type FoundPerson = SocialUser & Pick<UserProfile, 'mobileNo' | 'addressProvince' | 'addressCity'>

/** What must have been verified; the two add up. */
export const Verified = { person: 1, company: 2 } as const

export interface TagSearch {
  goodsCategorys: (string | number)[]
  userTags: (string | number)[]
  isIdentification: number
}

export const byTags = postRead<[TagSearch], FoundPerson[]>('/uac/queryListSearch')
export const byMobiles = postRead<[{ mobileNos: string[] }], FoundPerson[]>('/uac/getUserListByMobileNo')
