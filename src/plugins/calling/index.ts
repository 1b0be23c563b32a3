import type { TrtCall as CallService } from './types'
import { createWebrtcCalls } from './webrtc'

export type { CallType, TrtAnswer, TrtCallEvent } from './types'
export type TrtCall = CallService

/** A deployment that brings its own service adds it here and names it in the setting. */
const services: Record<string, () => CallService> = { webrtc: createWebrtcCalls }

function chooseService() {
  const name = import.meta.env.VITE_CALL_SERVICE || 'webrtc'
  if (name === 'none') return undefined
  const create = services[name]
  if (!create) throw new Error(`VITE_CALL_SERVICE is none of ${Object.keys(services).join(', ')}, none`)
  return create()
}

/** The calling service of this deployment; a deployment can have none. */
export const TrtCall = chooseService()
