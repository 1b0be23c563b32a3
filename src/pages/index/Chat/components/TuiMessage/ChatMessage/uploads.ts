import { shallowReactive } from 'vue'
import { onSessionEnd } from '@/shell/sessionEnd'

/** Upload progress in percent, by the id of its echo. */
export const uploads = shallowReactive(new Map<string, number>())
onSessionEnd(() => uploads.clear())

export function reportUpload(createMessageId: string, progress: number) {
  if (progress < 100) uploads.set(createMessageId, progress)
  else uploads.delete(createMessageId)
}
