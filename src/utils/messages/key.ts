import type { TimMessage } from '@/plugins/im/types'

/** Stays the same while an own message turns from its local echo into the service's record. */
export const keyOf = ({ createMessageId, msgId }: TimMessage) => createMessageId || msgId
