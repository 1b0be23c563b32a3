import { ref } from 'vue'

/**
 * A dialog that answers: `open` gives the promise, and the buttons settle it. `close` leaves it open, and a new
 * question replaces the old one. A refusal has no reason: the user chose not to, which is no error.
 */
export function useDialog() {
  const isOpen = ref(false)
  let pending: { resolve: () => void; reject: () => void } | undefined

  const close = () => void (isOpen.value = false)

  function open() {
    isOpen.value = true
    return new Promise<void>((resolve, reject) => (pending = { resolve, reject }))
  }

  function settle(answer: 'resolve' | 'reject') {
    close()
    const question = pending
    pending = undefined
    question?.[answer]()
  }

  return { isOpen, open, close, cancel: () => settle('reject'), confirm: () => settle('resolve') }
}
