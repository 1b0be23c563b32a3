import type { Signal } from './protocol'

interface PeerHooks {
  iceServers: RTCIceServer[]
  /** Only one peer of a pair sends the offer, so that offers never collide. */
  isOfferer: boolean
  send: (signal: Signal) => void
  onTrack: (track: MediaStreamTrack) => void
}

/** The connection to one other phone. */
export function createPeer({ iceServers, isOfferer, send, onTrack }: PeerHooks) {
  const connection = new RTCPeerConnection({ iceServers })
  const tracks = new Map<string, MediaStreamTrack | null>()
  let turn = Promise.resolve()

  const attach = () =>
    Promise.all(
      connection
        .getTransceivers()
        .map(({ sender, receiver }) => sender.replaceTrack(tracks.get(receiver.track.kind) ?? null)),
    )

  async function describe() {
    await connection.setLocalDescription()
    const { type, sdp } = connection.localDescription!
    send({ description: { type, sdp } })
  }

  async function apply({ description, candidate }: Signal) {
    if (connection.signalingState === 'closed') return
    if (description) {
      await connection.setRemoteDescription(description)
      if (description.type !== 'offer') return
      for (const transceiver of connection.getTransceivers()) transceiver.direction = 'sendrecv'
      await attach()
      await describe()
    } else if (candidate) await connection.addIceCandidate(candidate)
  }

  /** Signalling steps run in order; one that fails, such as a stale ICE candidate, does not stop the next. */
  const queue = (work: () => Promise<unknown>) => {
    turn = turn.then(work).then(
      () => undefined,
      (error: Error) => console.warn('call connection:', error.name),
    )
  }

  connection.onicecandidate = ({ candidate }) => candidate && send({ candidate: candidate.toJSON() })
  connection.ontrack = ({ track }) => onTrack(track)
  if (isOfferer) {
    connection.onnegotiationneeded = () => queue(describe)
    connection.onconnectionstatechange = () => {
      if (connection.connectionState === 'failed') connection.restartIce()
    }
    // Both transceivers exist from the start: a track that is added later needs no renegotiation.
    connection.addTransceiver('audio')
    connection.addTransceiver('video')
  }

  return {
    take: (signal: Signal) => queue(() => apply(signal)),
    setTrack(kind: 'audio' | 'video', track: MediaStreamTrack | null) {
      tracks.set(kind, track)
      queue(attach)
    },
    close: () => connection.close(),
  }
}

export type Peer = ReturnType<typeof createPeer>
