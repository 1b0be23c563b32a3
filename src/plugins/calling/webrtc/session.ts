import config from '@/config'
import { onSessionEnd } from '@/shell/sessionEnd'
import type { TrtAnswer, TrtCall, TrtCallEvent } from '../types'
import { createCalls } from './calls'
import { createMedia } from './media'

const done = async (): Promise<TrtAnswer> => ({ code: 0 })

/** Everything but the listeners: the connection to the service, the devices, and the peer connections. */
export function createSession(report: (event: TrtCallEvent) => void): Omit<TrtCall, 'addDelegate'> {
  const media = createMedia()
  const { logout, close, ...calls } = createCalls({
    open: () => new WebSocket(`${config().API_ROOT.replace(/^http/, 'ws')}/calls`),
    report,
    media,
  })
  onSessionEnd(logout)
  addEventListener('pagehide', close)

  return {
    ...calls,
    setMicMute: media.setMicMute,
    setHandsFree: media.setHandsFree,
    openCamera: media.openCamera,
    closeCamera: media.closeCamera,
    switchCamera: media.switchCamera,
    startRemoteView: media.startRemoteView,
    destroy: media.destroy,
    // A browser draws over no other app, and can't wake a screen. It keeps one awake until the call is over.
    requestOverlay: done,
    screenOn() {
      media.screen.hold()
      return done()
    },
    screenOff: done,
  }
}
