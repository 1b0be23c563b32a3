import type { UserProfile } from '@/api/uac/user'

/** A card is for people whose name and company were checked. */
export const hasCard = ({ isIdentification, groupId, isGroupIdentification }: Partial<UserProfile>) =>
  Boolean(isIdentification && groupId && isGroupIdentification)

/** What a card shows, and no more: it is handed on, also after the user has hidden his number. */
export const cardOf = ({
  userId,
  nickName,
  faceUrl,
  groupName,
  groupPosition,
  groupGradeDesc,
}: UserProfile) => ({ userId, nickName, faceUrl, groupName, groupPosition, groupGradeDesc })
