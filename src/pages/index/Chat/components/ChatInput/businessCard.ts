import type { UserProfile } from '@/api/uac/user'

/** A card is for people whose name and company were checked. */
export const hasCard = ({ isIdentification, groupId, isGroupIdentification }: Partial<UserProfile>) =>
  Boolean(isIdentification && groupId && isGroupIdentification)

/** What the others get: a number that the user hides stays hidden. */
export function cardOf(profile: UserProfile): Partial<UserProfile> {
  const { mobileNo, ...card } = profile
  return profile.isShowMobile ? { ...card, mobileNo } : card
}
