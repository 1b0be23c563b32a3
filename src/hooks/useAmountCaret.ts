import { nextTick, ref, watch, type Ref } from 'vue'

/**
 * Where the caret stands in an amount, which is drawn as 12,345.00 until somebody types in it, and then as 12345.
 *
 * A thumb lands before a right-aligned 0 or a proposed amount, where a typed 500 would make 5000. The first tap or key
 * selects such an amount, so that the key replaces it. In any other the caret stands where one taps; the room before the
 * first digit stands for the whole amount.
 */
export function useAmountCaret(
  field: Readonly<Ref<HTMLInputElement | HTMLTextAreaElement | null>>,
  read: () => string,
) {
  const isFocused = ref(false)
  let textAtFocus: string | undefined
  /** Until its click, the press that leads into the field finds the amount as it was drawn. */
  let isPressed = false

  const isProposed = () =>
    textAtFocus !== undefined && (read() !== textAtFocus || !Number(read()) || !field.value!.selectionEnd)

  /** From a place in the drawn amount to the one in its plain digits. */
  const countPlain = (place: number | null) =>
    field.value!.value.slice(0, place ?? 0).replace(/,/g, '').length

  async function click() {
    const { selectionStart, selectionEnd } = field.value!
    const [start, end] = [countPlain(selectionStart), countPlain(selectionEnd)]
    const [isAll, isFirst] = [isProposed(), !isFocused.value]
    textAtFocus = undefined
    isPressed = false
    isFocused.value = true
    await nextTick()
    if (isAll) field.value?.select()
    else if (isFirst) field.value?.setSelectionRange(start, end)
  }

  // The tab key selects all. The plain digits, which are drawn next, would take that away.
  watch(isFocused, async () => {
    const { selectionStart, selectionEnd, value: drawn } = field.value!
    if (selectionStart || selectionEnd !== drawn.length) return
    await nextTick()
    if (isFocused.value) field.value?.select()
  })

  return {
    isFocused,
    listeners: {
      mousedown: () => void (isPressed = !isFocused.value),
      focus() {
        textAtFocus = read()
        isFocused.value = !isPressed
      },
      click,
      beforeinput() {
        if (isProposed()) field.value!.select()
        textAtFocus = undefined
      },
      // The click may miss the field, which moves when it gets an "x".
      input: () => void (isFocused.value = true),
      blur: () => void (isPressed = isFocused.value = false),
    },
  }
}
