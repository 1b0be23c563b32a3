import { ref } from 'vue'
import { retryOnline } from './retryOnline'

/** The address of a picture that did not come: another one takes its place, until there is a line again. */
export function useLostPicture() {
  const lost = ref<string | null>()
  retryOnline(
    () => !!lost.value,
    async () => (lost.value = undefined),
  )
  return lost
}
