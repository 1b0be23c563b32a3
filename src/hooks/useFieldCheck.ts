import { inject, onUnmounted } from 'vue'
import { PAGE } from '@/shell/page'

type FindFault = () => string | undefined

const fieldsByPage = new WeakMap<object, Set<FindFault>>()

function useFields() {
  const page = inject(PAGE, undefined) ?? {}
  const fields = fieldsByPage.get(page) ?? new Set()
  fieldsByPage.set(page, fields)
  return fields
}

/** For a field that knows more than its value tells: why its page must not be saved as it is. */
export function reportField(findFault: FindFault) {
  const fields = useFields()
  fields.add(findFault)
  onUnmounted(() => fields.delete(findFault))
}

/** For a number field: tells its page while its text is no number. */
export const reportNumberField = (isUnreadable: () => boolean) =>
  reportField(() => (isUnreadable() ? '请输入正确的数字' : undefined))

/** Finds the first fault that a field of the page reports. `useForm` asks before every save. */
export function useFieldCheck() {
  const fields = useFields()
  return () => [...fields].map(findFault => findFault()).find(Boolean)
}
