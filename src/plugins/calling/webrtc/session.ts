import type { TrtAnswer, TrtCall, TrtCallEvent } from '../types'

const notYet = async (): Promise<TrtAnswer> => ({ code: 9508, errMsg: '通话服务不可用' })

export const createSession = (_report: (event: TrtCallEvent) => void): Omit<TrtCall, 'addDelegate'> => ({
  login: notYet,
  call: notYet,
  groupCall: notYet,
  accept: notYet,
  reject: notYet,
  hangup: notYet,
  setMicMute: () => undefined,
  setHandsFree: () => undefined,
  openCamera: notYet,
  closeCamera: () => undefined,
  switchCamera: notYet,
  startRemoteView: () => undefined,
  destroy: notYet,
  requestOverlay: notYet,
  screenOn: notYet,
  screenOff: notYet,
})
