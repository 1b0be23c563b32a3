import { getSimulated } from './answers'
import { PlatformRefusal } from './refusal'

export interface Contact {
  displayName: string
  /** As they are written in the book. */
  phoneNumbers: string[]
}

interface ContactsManager {
  select(properties: string[], options: { multiple: boolean }): Promise<{ name?: string[]; tel?: string[] }[]>
}

/** Where the browser has an address book, the user chooses what he shows of it. */
export async function readContacts(): Promise<Contact[]> {
  const told = await getSimulated('contacts')
  if (told) return told
  const { contacts } = navigator as { contacts?: ContactsManager }
  const chosen =
    told === null
      ? undefined
      : await contacts?.select(['name', 'tel'], { multiple: true }).catch(() => undefined)
  if (!chosen) throw new PlatformRefusal('getContacts:fail auth deny')
  return chosen.map(({ name = [], tel = [] }) => ({ displayName: name[0] ?? '', phoneNumbers: tel }))
}
