import type { TrtCall as CallService } from './types'
import { createWebrtcCalls } from './webrtc'

export type { TrtCallEvent } from './types'
export type TrtCall = CallService

/** Whose gateway carries no messages carries no calls either, unless the deployment says so. */
const isBuiltIn = import.meta.env.VITE_CALL_SERVICE
  ? import.meta.env.VITE_CALL_SERVICE === 'webrtc'
  : import.meta.env.VITE_IM_SERVICE !== 'tencent'

/** The calling service of this deployment; a deployment can have none. */
export const TrtCall: CallService | undefined = isBuiltIn ? createWebrtcCalls() : undefined
