/** What the phone and the calling service say to each other over the socket. */
import type { CallType, TrtAnswer, TrtCallEvent } from '../types'

/** WebRTC signalling between two phones; the service passes it on unread. */
export interface Signal {
  description?: { type: RTCSdpType; sdp?: string }
  candidate?: RTCIceCandidateInit | null
}

/** From the phone, each about one call. The caller's phone makes the call's id. */
export type Order = { callId: string } & (
  | { is: 'call'; userIdList: string[]; type: CallType; groupId: string }
  | { is: 'accept' }
  /** Refuses, withdraws or hangs up, whichever it is by now. */
  | { is: 'leave' }
  | { is: 'signal'; to: string; signal: Signal }
)

/** To the phone. */
export type Notice = { callId: string } & (
  | ({ is: 'answer' } & TrtAnswer)
  | { is: 'event'; event: TrtCallEvent }
  | { is: 'signal'; from: string; signal: Signal }
  /** Nobody is left to talk to. */
  | { is: 'over' }
)

/** The first packet of every connection. */
export interface SignIn {
  userId: string
  userSig: string
  /** The same for every connection of one run of the app. */
  phoneId: string
  /** How many notices have arrived. */
  seen: number
}

export interface Welcome extends TrtAnswer {
  /** How many orders have arrived; absent when the service does not know the phone, or no longer. */
  seen?: number
  /** STUN and TURN servers. */
  iceServers?: RTCIceServer[]
}

/** Every later packet: a numbered message, or only the count of what has arrived. */
export interface Packet<Body> {
  number?: number
  body?: Body
  seen: number
}
