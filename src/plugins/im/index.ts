import getConfig from '@/config'
import { onSessionEnd } from '@/shell/sessionEnd'
import { createKit } from './kit'
import type { Service } from './service'
import { createSocketService } from './socket/service'
import { TimCode, type TimGroupMember, type TimKit } from './types'

export * from './types'

/** The services that a deployment can choose from; another one is one more line here. */
const services: Record<string, () => Service> = {
  socket() {
    const { API_ROOT } = getConfig()
    return createSocketService({
      root: API_ROOT,
      open: () => new WebSocket(`${API_ROOT.replace(/^http/, 'ws')}/im`),
    })
  },
}

function chooseService(): TimKit {
  const name = import.meta.env.VITE_IM_SERVICE || 'socket'
  const create = services[name]
  if (!create) throw new Error(`VITE_IM_SERVICE is none of ${Object.keys(services).join(', ')}`)
  return createKit(create())
}

/** The messaging service of this deployment. */
export const timKit = chooseService()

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
