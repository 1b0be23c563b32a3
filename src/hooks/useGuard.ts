import { ref } from 'vue'

/** One action at a time: from the tap to its last answer, however it ends, every other `run` does nothing. */
export function useGuard() {
  const isBusy = ref(false)
  async function run(work: () => Promise<unknown>) {
    if (isBusy.value) return
    isBusy.value = true
    try {
      await work()
    } finally {
      isBusy.value = false
    }
  }
  return { isBusy, run }
}
