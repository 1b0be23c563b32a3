import getConfig from '@/config'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createKit } from './kit'
import type { Service } from './service'
import { createSocketService } from './socket/service'
import { createSdkService } from './tencent/service'
import { TimCode, type TimGroupMember, type TimKit } from './types'

export * from './types'

/** Each name stands as a constant in the build, which leaves out the services that a deployment has not chosen. */
function createService(): Service {
  const { API_ROOT, SDKAPPID } = getConfig()
  if (import.meta.env.VITE_IM_SERVICE === 'tencent') return createSdkService(Number(SDKAPPID))
  return createSocketService({
    root: API_ROOT,
    open: () => new WebSocket(`${API_ROOT.replace(/^http/, 'ws')}/im`),
  })
}

/** The messaging service of this deployment. */
export const timKit: TimKit = createKit(createService())

onSessionEnd(() => timKit.logout())

/** Every member of a group; the service answers in pages. */
export async function getAllGroupMembers(
  groupId: string,
  kit = timKit,
): Promise<{ code: number; errMsg?: string; members: TimGroupMember[] }> {
  const members: TimGroupMember[] = []
  let nextSeq = 0
  do {
    const page = await kit.getGroupMemberList({ groupId, filter: 0, nextSeq })
    if (page.code !== TimCode.ok) return { code: page.code, errMsg: page.errMsg, members: [] }
    members.push(...(page.members ?? []))
    nextSeq = page.nextSeq ?? 0
  } while (nextSeq > 0)
  return { code: TimCode.ok, members }
}
