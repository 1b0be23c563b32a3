import { getItem, setItem } from '@/utils/storage'

/** Of the answers to older messages few are still read. */
const MOST_KEPT = 300
const KEY = 'deletedMessages'

const read = () => getItem<string[]>(KEY) || []

/** The service then knows of no such message, for this user. */
export const rememberDeleted = (msgIds: string[]) => setItem(KEY, [...read(), ...msgIds].slice(-MOST_KEPT))

export const wasDeletedHere = (msgId: string) => read().includes(msgId)
