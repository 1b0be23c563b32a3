/*
 * Passes call operations on to a session whose code is imported on demand, while listeners can be
 * added at once, before any of it has loaded. Operations go through `ask` or `tell`, which share
 * the one promise in `loading`, so the session is created once. Its events come back through
 * `emit` to the handlers added here.
 */
import { createEvents } from '@/shell/events'
import { loadQuietly } from '@/shell/lateCode'
import type { TrtAnswer, TrtCall, TrtCallEvent } from '../types'

/** The part in the start bundle: the listeners, and the lazy import of the rest. */
const { on, emit } = createEvents<{ event: TrtCallEvent }>()

type Session = Omit<TrtCall, 'addDelegate'>

let loading: Promise<Session> | undefined

/** Loaded when the user signs in, or with the first call. */
const loadSession = () =>
  (loading ??= loadQuietly(() => import('./session')).then(
    ({ createSession }) => createSession(event => emit('event', event)),
    error => {
      // Without this the failed promise would stay, and later operations would fail without trying
      // the import again.
      loading = undefined
      throw error
    },
  ))

const noConnection: TrtAnswer = { code: 9508, errMsg: '网络连接不可用' }

/**
 * The second handler answers only a failed load. An error from `work` itself still reaches the
 * caller.
 */
const ask = (work: (session: Session) => Promise<TrtAnswer>) => loadSession().then(work, () => noConnection)
/**
 * For operations without an answer: after a failed load they are dropped silently.
 */
const tell = (work: (session: Session) => void) => void loadSession().then(work, () => undefined)

export const createWebrtcCalls = (): TrtCall => ({
  addDelegate: handler => on('event', handler),
  login: args => ask(session => session.login(args)),
  call: args => ask(session => session.call(args)),
  groupCall: args => ask(session => session.groupCall(args)),
  accept: () => ask(session => session.accept()),
  reject: () => ask(session => session.reject()),
  hangup: () => ask(session => session.hangup()),
  setMicMute: isMuted => tell(session => session.setMicMute(isMuted)),
  setHandsFree: isLoud => tell(session => session.setHandsFree(isLoud)),
  openCamera: (isFront, view) => ask(session => session.openCamera(isFront, view)),
  closeCamera: () => tell(session => session.closeCamera()),
  switchCamera: isFront => ask(session => session.switchCamera(isFront)),
  startRemoteView: (userId, view) => tell(session => session.startRemoteView(userId, view)),
  destroy: () => ask(session => session.destroy()),
  requestOverlay: () => ask(session => session.requestOverlay()),
  screenOn: () => ask(session => session.screenOn()),
  screenOff: () => ask(session => session.screenOff()),
})
