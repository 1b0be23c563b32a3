import { shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import { byMobiles, type FoundPerson } from '@/api/uac/findPeople'
import { getStorage, setStorage } from '@/shell/storage'
import { createLatest } from '@/utils/latest'

/** The phone numbers that the user has imported from his address book. */
export const readImported = () => getStorage<string[]>('addressBookArr') || []
export const keepImported = (numbers: string[]) => setStorage('addressBookArr', numbers)

/** The accounts behind phone numbers. They stay as they were when they can't be read. */
export function useAccounts() {
  const people = shallowRef<FoundPerson[]>([])
  const latest = createLatest()

  async function find(mobileNos: string[]) {
    if (!mobileNos.length) return
    const isLatest = latest.start()
    const answer = await byMobiles({ mobileNos })
    if (isLatest() && isAccepted(answer) && answer.result) people.value = answer.result
  }
  return { people, find }
}
