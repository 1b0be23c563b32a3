import { shallowRef } from 'vue'
import { byMobiles, type FoundPerson } from '@/api/uac/findPeople'
import { useRecord } from '@/hooks/useRecord'
import { getStorage, setStorage } from '@/shell/storage'

/** The phone numbers that the user has imported from his address book. */
export const readImported = () => getStorage<string[]>('addressBookArr') || []
export const keepImported = (numbers: string[]) => setStorage('addressBookArr', numbers)

/** The accounts behind phone numbers. Those of the same numbers stay when they can't be read again. */
export function useAccounts() {
  const people = shallowRef<FoundPerson[]>([])
  let mobileNos: string[] = []
  const { state, load } = useRecord(
    () => byMobiles({ mobileNos }),
    found => (people.value = found),
    { isSilent: true },
  )
  state.value = 'ready'

  async function find(numbers: string[]) {
    if (!numbers.length) return
    if (numbers.join() !== mobileNos.join()) state.value = 'loading'
    mobileNos = numbers
    await load()
  }
  return { people, state, load, find }
}
