import type { Answer, Args, Operation } from '../../src/plugins/im/protocol.ts'
import { TimCode } from '../../src/plugins/im/types.ts'
import type { Account, ImState } from './state.ts'

/** Answers operations for the signed-in account. */
export type Handlers<Names extends Operation> = {
  [Name in Names]: (im: ImState, me: Account, args: Args<Name>) => Answer<Name>
}

export const done = { code: TimCode.ok }
export const refusal = (code: number, errMsg: string) => ({ code, errMsg })
export const nameTaken = refusal(TimCode.badMessage, '该名称不能使用')
