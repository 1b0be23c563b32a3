import type { UserProfile } from '@/api/uac/user'
import { onSessionEnd } from '@/shell/sessionEnd'

/** The people of the name cards that were drawn, by id: a card that comes back into view has them at once. */
export const knownPeople = new Map<string, UserProfile>()
onSessionEnd(() => knownPeople.clear())
