import { inject, onUnmounted } from 'vue'
import { PAGE } from '@/shell/page'

type FindFault = () => string | undefined

interface Fields {
  faults: Set<FindFault>
  /** Somebody asks for the faults before the page is saved. */
  isChecked: boolean
  /** What the fields start with was typed by the user, too. */
  isNew: boolean
}

const fieldsByPage = new WeakMap<object, Fields>()

export function useFields() {
  const page = inject(PAGE, undefined) ?? {}
  const fields = fieldsByPage.get(page) ?? { faults: new Set(), isChecked: false, isNew: false }
  fieldsByPage.set(page, fields)
  return fields
}

/** For a field that knows more than its value tells: why its page must not be saved as it is. */
export function reportField(findFault: FindFault) {
  const { faults } = useFields()
  faults.add(findFault)
  onUnmounted(() => faults.delete(findFault))
}

/** For a number field: tells its page while its text is no number. */
export const reportNumberField = (isUnreadable: () => boolean) =>
  reportField(() => (isUnreadable() ? '请输入正确的数字' : undefined))

/** Finds the first fault that a field of the page reports. `useForm` asks before every save. */
export function useFieldCheck(isNew = false) {
  const fields = Object.assign(useFields(), { isChecked: true, isNew })
  return () => [...fields.faults].map(findFault => findFault()).find(Boolean)
}
