/*
 * Runs the devices, peer connections, sounds and views of a call. `begin` comes first, since it
 * sets the servers and the way to send signals that `connect` gives to each new peer. Own tracks
 * go out to the peers through `setTrack`, while the others' tracks come in through `onTrack` and
 * end up in `sounds` or in a view. Devices open slowly, so code that has waited for one checks
 * that it is still the current one. `end` undoes all this, and the same object can begin again.
 */
import { showToast } from '@/shell/feedback'
import { findMicrophoneProblem } from '@/shell/microphone'
import type { TrtAnswer } from '../types'
import { openCamera, openMicrophone, type Device } from './devices'
import { createPeer, type Peer } from './peer'
import type { Signal } from './protocol'
import { createScreenLock } from './screenLock'
import { createSounds } from './sounds'
import { clearView, showTrack } from './views'

const done: TrtAnswer = { code: 0 }
const noCamera: TrtAnswer = { code: 20_101, errMsg: '无法打开摄像头' }

async function warnOfSilence() {
  const problem = (await findMicrophoneProblem()) ?? '无法使用麦克风'
  showToast(`${problem}，对方听不到你的声音`, 4000, false)
}

/** The sound and the pictures of one call, straight between the phones. */
export function createMedia() {
  const peers = new Map<string, Peer>()
  const sounds = createSounds()
  const screen = createScreenLock()
  let iceServers: RTCIceServer[] = []
  // Does nothing until `begin` puts the real one in place.
  let send: (to: string, signal: Signal) => void = () => undefined
  let isMuted = false
  let microphone: Device | undefined
  let camera: (Device & { isFront: boolean }) | undefined
  let ownView: HTMLElement | undefined
  /** Where the others' pictures go; a view can be there before its picture, and the other way round. */
  const views = new Map<string, HTMLElement>()
  const pictures = new Map<string, MediaStreamTrack>()

  const setTrack = (track: MediaStreamTrack | null, kind: 'audio' | 'video') => {
    for (const peer of peers.values()) peer.setTrack(kind, track)
  }

  function drawRemote(userId: string) {
    const view = views.get(userId)
    const track = pictures.get(userId)
    // Called when either of the two arrives; the first call finds one missing and the second
    // draws.
    if (view && track) showTrack(view, track)
  }

  async function useCamera(isFront: boolean): Promise<TrtAnswer> {
    // The same side keeps the camera that is open. Going from front to back closes the front one
    // and hands over that promise, so the back one is requested only after the front has stopped.
    if (camera?.isFront !== isFront) camera = { ...openCamera(isFront, camera?.close()), isFront }
    const used = camera
    const track = await used.track
    // Another switch or `closeCamera` came during the wait. The later call decides what is shown,
    // so this track must not reach the peers.
    if (camera !== used) return done
    if (!track) return noCamera
    setTrack(track, 'video')
    // Only the front camera is mirrored, and only in the user's own view; the peers get the track
    // as it is.
    if (ownView) showTrack(ownView, track, isFront)
    return done
  }

  function closeCamera() {
    void camera?.close()
    // Also makes a `useCamera` that is still waiting give up, as its device is no longer the
    // current one.
    camera = undefined
    setTrack(null, 'video')
    if (ownView) clearView(ownView)
    ownView = undefined
  }

  return {
    screen,
    /** The user is in a call. */
    begin(servers: RTCIceServer[], sendSignal: typeof send) {
      iceServers = servers
      send = sendSignal
      isMuted = false
      screen.hold()
      const opened = openMicrophone()
      microphone = opened
      void opened.track.then(track => {
        // The call ended, or another began, while the microphone was still opening.
        if (microphone !== opened) return
        if (!track) return void warnOfSilence()
        // The user may have muted during the wait, so the flag is read now and not when the call
        // began.
        track.enabled = !isMuted
        setTrack(track, 'audio')
      })
    },
    connect(userId: string, isOfferer: boolean) {
      // A second `connect` for the same user replaces the peer, so the old connection has to be
      // closed first.
      peers.get(userId)?.close()
      const peer = createPeer({
        iceServers,
        isOfferer,
        send: signal => send(userId, signal),
        onTrack(track) {
          if (track.kind === 'audio') return sounds.play(userId, track)
          pictures.set(userId, track)
          drawRemote(userId)
        },
      })
      peers.set(userId, peer)
      // Devices can be open before a peer exists. `setTrack` reaches only the peers present at
      // that moment, so a new one fetches the tracks itself.
      void microphone?.track.then(track => track && peer.setTrack('audio', track))
      void camera?.track.then(track => track && peer.setTrack('video', track))
    },
    take: (from: string, signal: Signal) => peers.get(from)?.take(signal),
    disconnect(userId: string) {
      peers.get(userId)?.close()
      peers.delete(userId)
      sounds.stop(userId)
      pictures.delete(userId)
      views.delete(userId)
    },
    end() {
      // Needs to be called as a method because of `this`. Deleting entries while walking a Map's
      // keys is allowed.
      for (const userId of peers.keys()) this.disconnect(userId)
      void microphone?.close()
      microphone = undefined
      closeCamera()
      screen.release()
    },

    setMicMute(isMute: boolean) {
      // Kept apart from the track, so that it also holds for a microphone that is still opening.
      isMuted = isMute
      void microphone?.track.then(track => track && (track.enabled = !isMuted))
    },
    setHandsFree: sounds.setHandsFree,
    openCamera(isFront: boolean, view: HTMLElement) {
      ownView = view
      return useCamera(isFront)
    },
    // Without a camera in use this answers with an error and opens none.
    switchCamera: (isFront: boolean) => (camera ? useCamera(isFront) : Promise.resolve(noCamera)),
    closeCamera,
    startRemoteView(userId: string, view: HTMLElement) {
      views.set(userId, view)
      drawRemote(userId)
    },
    /** Lets go of every view. */
    async destroy() {
      // The pictures stay, so a view that is given later in the same call is drawn at once.
      for (const view of views.values()) clearView(view)
      views.clear()
      closeCamera()
      return done
    },
  }
}

export type Media = ReturnType<typeof createMedia>
