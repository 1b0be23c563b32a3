/** What goes over the socket, as JSON text. */
import type { Args, Operation, Push } from '../protocol'
import type { TimAnswer } from '../types'

export interface Request<Name extends Operation = Operation> {
  id: number
  op: Name
  args: Args<Name>
}

export type Frame = { id: number; answer: TimAnswer } | { push: Push } | { kicked: true }
