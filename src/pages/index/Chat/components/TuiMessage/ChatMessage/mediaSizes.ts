import { onSessionEnd } from '@/shell/sessionEnd'

/**
 * The proportions of pictures whose message does not tell them: a row that comes back into view has its height
 * before the picture is there again.
 */
const ratios = new Map<string, number>()
onSessionEnd(() => ratios.clear())

export const ratioOf = (msgId: string, size?: { width?: number; height?: number }) =>
  size?.width && size.height ? size.width / size.height : ratios.get(msgId)

export function rememberRatio(msgId: string, event: Event) {
  const { naturalWidth, naturalHeight } = event.target as HTMLImageElement
  if (naturalWidth && naturalHeight) ratios.set(msgId, naturalWidth / naturalHeight)
}
