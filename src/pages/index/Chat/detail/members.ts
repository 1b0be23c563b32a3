import { GroupRole, type TimGroupMember } from '@/plugins/im/types'

/** The owner, the administrators, the members; within a role the one who joined last comes first. */
export const inDisplayOrder = (members: TimGroupMember[]) =>
  [...members].reverse().sort((one, other) => other.role - one.role)

/** How many tiles the grid shows before "查看更多". */
export const countFirstTiles = (ownRole: number) => (ownRole === GroupRole.owner ? 19 : 20)
