import type { TimMessage } from '@/plugins/im/types'

/** Stays the same while an own message turns from its local echo into the service's record. */
export const keyOf = ({ createMessageId, msgId }: TimMessage) => createMessageId || msgId

/** The id of the one row that tells a group's chat of people who want to join. No peer can write it. */
export const JOIN_ROW = 'joinMember'
