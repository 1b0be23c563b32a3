import { Handled } from './expected'

/** A native function failed: the user cancelled or refused, or there is no such function on this phone. */
export class PlatformRefusal extends Handled {
  constructor(
    readonly errMsg: string,
    /** What a screen may show; only some functions give one. */
    readonly code?: string | number,
  ) {
    super(errMsg)
  }
}
