import type { TrtCall as CallService } from './types'
import { createWebrtcCalls } from './webrtc'

export type { CallType, TrtAnswer, TrtCallEvent } from './types'
export type TrtCall = CallService

/** A deployment that brings its own service adds it here and names it in the setting. */
const services: Record<string, () => CallService> = { webrtc: createWebrtcCalls }

/** The calling service of this deployment; absent where `VITE_CALL_SERVICE` is "none". */
export const TrtCall = services[import.meta.env.VITE_CALL_SERVICE || 'webrtc']?.()
