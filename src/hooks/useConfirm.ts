/* oxlint-disable no-restricted-imports -- the hook draws its own dialog */
import { h, onUnmounted, shallowRef } from 'vue'
import ConfirmDialog from '@/components/dialogs/ConfirmDialog.vue'
import type { Confirmation, OpenConfirmation } from '@/components/dialogs/confirmation'
import { hideKeyboard } from '@/shell/keyboard'
import { usePageLayer } from './usePageLayer'

export type { Confirmation }

/** True for yes, false for no, undefined when the dialog went without a choice: the back key, or its page closed. */
export type Confirm = (confirmation: Confirmation) => Promise<boolean | undefined>

/** A confirmation dialog on the caller's page: `if (!(await confirm({ title, desc }))) return`. It never rejects. */
export function useConfirm(): Confirm {
  const open = shallowRef<OpenConfirmation>()
  const showLayer = usePageLayer(() => open.value && h(ConfirmDialog, { confirmation: open.value }))
  let isGone = false
  onUnmounted(() => {
    isGone = true
    open.value?.answer(undefined)
  })

  return confirmation =>
    new Promise(answer => {
      if (isGone) return answer(undefined)
      // The keyboard, and a comment bar on top of it, would cover the buttons.
      hideKeyboard()
      open.value?.answer(undefined)
      open.value = { ...confirmation, answer }
      showLayer()
    })
}
