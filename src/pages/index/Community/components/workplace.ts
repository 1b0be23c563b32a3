import type { SocialUser } from '@/api/social/shared'
import { textEllipsis } from '@/mixins/commonMixins'

/** Company and position, short enough to stand beside a name. */
export const workplaceOf = ({ groupName, groupPosition }: SocialUser, between: string) =>
  [textEllipsis(groupName, 5), textEllipsis(groupPosition, 4)].filter(Boolean).join(between)
