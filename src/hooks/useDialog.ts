import { ref } from 'vue'

/**
 * A dialog that answers: `open` gives the promise, and the buttons settle it. `close` leaves it open, and a new
 * `open` replaces the earlier one. A refusal has no reason: the user chose not to, which is no error. With the reason
 * "navigate back" he chose nothing: the back key closed the dialog.
 */
export function useDialog() {
  const isOpen = ref(false)
  let pending: { resolve: () => void; reject: (reason?: string) => void } | undefined

  const close = () => void (isOpen.value = false)

  function open() {
    isOpen.value = true
    return new Promise<void>((resolve, reject) => (pending = { resolve, reject }))
  }

  function take() {
    close()
    const question = pending
    pending = undefined
    return question
  }

  return {
    isOpen,
    open,
    close,
    cancel: () => take()?.reject(),
    leave: () => take()?.reject('navigate back'),
    confirm: () => take()?.resolve(),
  }
}
