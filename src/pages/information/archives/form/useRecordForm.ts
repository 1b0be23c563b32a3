import { computed, ref } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { useForm, type Form, type FormOptions } from '@/hooks/useForm'
import type { Route } from '@/pages'
import type { RecordFormPath } from '@/queries'
import { JumpType } from '@/routeCodes'
import { emit } from '@/shell/events'
import { usePage } from '@/shell/page'
import type { Check } from '@/utils/checks'
import { useChooserPage } from '@/utils/choosers'

export interface RecordFormOptions<Entry, Saved> extends Omit<
  FormOptions<Entry, Saved, Entry>,
  'create' | 'load' | 'checks' | 'afterSave'
> {
  /** The empty form, or with the name that a search did not find. */
  create: (name: string | null) => Entry
  load: (id: string) => Promise<ApiEnvelope<Entry>>
  /** `isNumbered`: the record has its number, or gets it from the gateway. */
  checks: (isNumbered: boolean) => Check<Entry>[] | Promise<Check<Entry>[]>
  /** Takes the form's place after a save, when the form was opened from the archives' home. */
  listRoute?: Route
}

/** The form of a register's record: a new one, or the one that the route names. Its opener gets what was saved. */
export function useRecordForm<Entry extends { id?: string }, Saved>(
  options: RecordFormOptions<Entry, Saved>,
) {
  const { create, load, open, checks, listRoute } = options
  const page = usePage<RecordFormPath>()
  const { answer } = useChooserPage<Entry | NonNullable<Saved>>()
  const { id, title, jumpType, name = null } = page.query
  if (title) page.setTitle(title)
  const isAutoNumbered = ref(true)

  const form: Form<Entry, Saved> = useForm<Entry, Saved>({
    ...options,
    create: () => create(name),
    load: id ? () => load(id) : undefined,
    open: record => ({ ...(open?.(record) ?? record), id }),
    asNew: () => ({ id: undefined }) as Partial<Entry>,
    checks: () => checks(!form.isNew || isAutoNumbered.value),
    async afterSave(saved, data) {
      if (!page.isShown()) emit('registerChanged')
      if (listRoute && jumpType === JumpType.toList) return page.redirect(listRoute)
      await answer(saved ?? data)
    },
  })
  // Also when somebody has deleted the record: its number may be taken by now.
  return { form, entry: form.data, isAutoNumbered, isNew: computed(() => form.isNew) }
}
