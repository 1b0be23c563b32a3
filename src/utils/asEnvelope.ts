import type { ApiEnvelope } from '@/api/envelope'
import { TimCode, type TimAnswer } from '@/plugins/im/types'

/** A call of the messaging service in the gateway's form, for `useForm`, `useRecord`, `send` and `SwitchRow`. */
export async function asEnvelope<Result extends TimAnswer>(
  call: Promise<Result>,
): Promise<ApiEnvelope<Result> & { result: Result }> {
  const result = await call
  return { code: result.code === TimCode.ok ? 200 : result.code, message: result.errMsg ?? '', result }
}
