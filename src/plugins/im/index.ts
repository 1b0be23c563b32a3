import type { TimGroupMember, TimKit } from './types'

export * from './types'

/** The messaging service of this deployment. */
export const timKit = {} as TimKit

/** Every member of a group; the service answers in pages. */
export async function getAllGroupMembers(
  groupId: string,
): Promise<{ code: number; errMsg?: string; members: TimGroupMember[] }> {
  const members: TimGroupMember[] = []
  let nextSeq = 0
  do {
    const page = await timKit.getGroupMemberList({ groupId, filter: 0, nextSeq })
    if (page.code !== 0) return { code: page.code, errMsg: page.errMsg, members: [] }
    members.push(...(page.members ?? []))
    nextSeq = page.nextSeq ?? 0
  } while (nextSeq > 0)
  return { code: 0, members }
}
