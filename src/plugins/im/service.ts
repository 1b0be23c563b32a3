/** What stands between the phone's side and one messaging service. Another service is another `Service`. */
import { isOnline } from '@/shell/network'
import type { MediaFiles } from './ownFiles'
import type { Answer, Args, Operation, Outgoing, Push, SignIn } from './protocol'
import { TimCode, type TimConversation, type TimMessage, type TimProgress, type TimSdkEvent } from './types'

/** What a call that got no answer is told. */
export const lost = { code: TimCode.noConnection, errMsg: '网络连接不可用' }

/** How long a call waits for its answer: only a service on the same machine is there without a network. */
export const answerMs = () => (isOnline() ? 15_000 : 1000)

export const after = (ms: number) => new Promise<undefined>(resolve => setTimeout(resolve, ms))

export interface ConnectionHooks {
  /** Who signs in, and what the phone has seen so far. */
  signIn: () => SignIn
  onAnswer: (answer: Answer<'login'>) => unknown
  onPush: (push: Push) => unknown
  /** What was said on this line and not answered yet gets no answer. */
  onLost: () => void
  onEvent: (event: TimSdkEvent) => void
  /** The chats that the phone has. */
  listKept: () => TimConversation[]
  /** What it has of one, newest first. */
  readKept: (conversationId: string) => Promise<TimMessage[]>
}

/** The user's own files, for a service that uploads them with their message. */
export interface Enclosure {
  files?: MediaFiles
  onProgress?: TimProgress
}

export interface CallOptions<Name extends Operation> extends Enclosure {
  /** No timeout. */
  isPatient?: boolean
  /** Checked after a reconnect: false drops the queued call. */
  isWanted?: () => boolean
  /** A message that may have arrived before. */
  isRepeated?: boolean
  /** Handles the answer before anything that the service says later. */
  take?: (answer: Answer<Name>) => unknown
}

/** One user's connection. It comes back by itself and signs in anew, until it is stopped. */
export interface Connection {
  start(): void
  stop(): void
  /** Never rejects: a call without an answer is `lost`. */
  call<Name extends Operation>(op: Name, args: Args<Name>, options?: CallOptions<Name>): Promise<Answer<Name>>
  /** Tests the line now. */
  check(): void
  /** Signed in. */
  isReady(): boolean
}

export interface Service {
  connect: (hooks: ConnectionHooks) => Connection
  /**
   * Brings the user's own files to the service, and answers the elements of the message with the addresses that its
   * readers need. A service without it gets the files with the message.
   */
  upload?: (message: Outgoing, files: MediaFiles, onProgress: TimProgress) => Promise<Partial<Outgoing>>
}
