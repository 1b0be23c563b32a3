/** What every calling service must be able to do for the app. */

/** `code` 0 is success. The promises never reject. */
export interface TrtAnswer {
  code: number
  errMsg?: string
}

export const CallType = { audio: 1, video: 2 } as const
export type CallType = (typeof CallType)[keyof typeof CallType]

export const CallDirection = { incoming: 0, outgoing: 1 } as const
export type CallDirection = (typeof CallDirection)[keyof typeof CallDirection]

export type TrtCallEvent =
  /** `userId` invites; `userIds` are all whom he invites, the user included. `groupId` is empty outside groups. */
  | { type: 'onInvited'; calltype: CallType; userId: string; userIds: string[]; groupId: string }
  /** Somebody whom the user can now talk to. Comes only once the user is in the call himself. */
  | { type: 'onUserEnter'; userId: string }
  /**
   * `userId` is not in the call, or no longer: he refused, he withdrew his invitation, an invitation was not
   * answered, or he left. To somebody who has not answered yet, `onCancel` and `onTimeOut` name the inviter.
   */
  | { type: 'onReject' | 'onCancel' | 'onTimeOut' | 'onUserLeave'; userId: string }

export interface TrtCall {
  /** Connects the signed-in user: from now on calls reach him. Once more for the same user changes nothing. */
  login(args: { sdkAppId: number | string; userId: string; userSig: string }): Promise<TrtAnswer>
  /** Any number may listen; returns the unsubscribe function. */
  addDelegate(handler: (event: TrtCallEvent) => void): () => void

  // A call. The service asks for the microphone when it needs it; a refused one leaves the user mute.
  /** Any answer but 0, for instance because the other is in another call: there is no call. */
  call(args: { userId: string; type: CallType }): Promise<TrtAnswer>
  groupCall(args: { userIdList: string[]; type: CallType; groupId: string }): Promise<TrtAnswer>
  accept(): Promise<TrtAnswer>
  /** Refuses an invitation; nothing happens without one. */
  reject(): Promise<TrtAnswer>
  /** Leaves the call, or withdraws it while nobody has answered; nothing happens without one. */
  hangup(): Promise<TrtAnswer>

  // Sound and pictures
  setMicMute(isMuted: boolean): void
  /** True: the loudspeaker, false: the earpiece. */
  setHandsFree(isLoud: boolean): void
  /** Shows the own camera in the view, and to the others once they are there. A refused camera shows nothing. */
  openCamera(isFront: boolean, view: HTMLElement): Promise<TrtAnswer>
  closeCamera(): void
  switchCamera(isFront: boolean): Promise<TrtAnswer>
  /** Shows the user's picture in the view, as soon as it arrives. */
  startRemoteView(userId: string, view: HTMLElement): void
  /** Lets go of every view. */
  destroy(): Promise<TrtAnswer>

  // The phone around an invitation
  /** Asks for the right to draw over other apps. */
  requestOverlay(): Promise<TrtAnswer>
  screenOn(): Promise<TrtAnswer>
  screenOff(): Promise<TrtAnswer>
}
