import type { CallType } from '../../src/plugins/calling/types.ts'
import type { Link } from '../../src/plugins/calling/webrtc/link.ts'
import type { Notice, Order } from '../../src/plugins/calling/webrtc/protocol.ts'
import type { Socket } from '../../src/plugins/keepConnected.ts'

/** How long an invitation stays open. */
export const RING_MS = 30_000

/** One run of the app. A user can have several: two windows, or two phones for a moment. */
export interface Phone {
  userId: string
  send(notice: Notice): void
}

/** A phone's session with the service, which survives reconnects. */
export interface Line extends Phone {
  link: Link<Notice, Order>
  socket?: Socket
  dropTimer?: ReturnType<typeof setTimeout>
}

export interface Person {
  userId: string
  /** The one phone that is in the call; none while the invitation is open, which rings on all. */
  phone?: Phone
  deadline?: ReturnType<typeof setTimeout>
}

export interface Call {
  callId: string
  type: CallType
  /** Empty outside groups. */
  groupId: string
  inviter: string
  invitees: string[]
  invitedAt: number
  /** When the first one answered. */
  answeredAt?: number
  /** Who has answered or refused. */
  reached: Set<string>
  /** Who is in the call, or may still come. */
  people: Map<string, Person>
}

export const createCalls = () => ({
  phones: new Set<Phone>(),
  lines: new Map<string, Line>(),
  calls: new Map<string, Call>(),
})
