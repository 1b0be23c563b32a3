import { inject, onUnmounted } from 'vue'
import { PAGE } from '@/shell/page'

const fieldsByPage = new WeakMap<object, Set<() => boolean>>()

function useFields() {
  const page = inject(PAGE, undefined) ?? {}
  const fields = fieldsByPage.get(page) ?? new Set()
  fieldsByPage.set(page, fields)
  return fields
}

/** For a number field: tells its page while its text is no number. */
export function reportNumberField(isUnreadable: () => boolean) {
  const fields = useFields()
  fields.add(isUnreadable)
  onUnmounted(() => fields.delete(isUnreadable))
}

/** A check of all number fields on the page. `useForm` runs it before every save. */
export function useNumberCheck() {
  const fields = useFields()
  return () => ([...fields].some(isUnreadable => isUnreadable()) ? '请输入正确的数字' : undefined)
}
