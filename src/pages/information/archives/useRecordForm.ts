import { reactive } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { useGuard } from '@/hooks/useGuard'
import { showLoading, showToast } from '@/shell/feedback'
import { navigateBack } from '@/shell/navigation'
import { onBackPress, usePage } from '@/shell/page'
import { findFault, type Check } from '../documents/rules/checks'
import { useQuestions, type Asked } from '../documents/useQuestions'
import { useRecord } from '../documents/useRecord'

export type Ask = ReturnType<typeof useQuestions>['ask']

/** What the form of one register has of its own. */
export interface RecordKind<Entry, Saved> {
  create: () => Entry
  load: (id: string) => Promise<ApiEnvelope<Entry>>
  /** After the record has come. */
  opened?: (entry: Entry) => unknown
  findChecks: (entry: Entry) => Check<Entry>[] | Promise<Check<Entry>[]>
  /** Asks the user, or the gateway, what has to be asked before the record is saved; false keeps the form open. */
  confirm: (entry: Entry, ask: Ask) => Promise<boolean | void>
  save: (entry: Entry) => Promise<ApiEnvelope<Saved>>
  /** Where the form goes with the saved record; by default back. */
  leave?: (saved: Saved) => Promise<unknown>
}

export interface RecordForm {
  readonly state: 'loading' | 'failed' | 'ready'
  readonly asked: Asked | undefined
  readonly isBusy: boolean
  load: () => Promise<unknown>
  submit: () => Promise<void>
}

/** The form of a register's record: a new one, or the one that the route names. */
export function useRecordForm<Entry extends object, Saved>(kind: RecordKind<Entry, Saved>) {
  const { id } = usePage().query
  const entry = reactive(kind.create()) as Entry
  const { asked, ask } = useQuestions()
  const { isBusy, run } = useGuard()

  const { state, load } = useRecord(
    () => kind.load(id!),
    record => {
      Object.assign(entry, record, { id })
      kind.opened?.(entry)
    },
  )
  if (id) void load()
  else state.value = 'ready'

  let isSaved = false
  const leave = (saved: Saved) => kind.leave?.(saved) ?? navigateBack()

  const submit = () =>
    run(async () => {
      // Saved, but the next page did not open: a second save would write a second record.
      if (isSaved) return navigateBack()
      const fault = findFault(await kind.findChecks(entry), entry)
      if (fault) return showToast(fault)
      if (!(await kind.confirm(entry, ask))) return
      showLoading('正在提交')
      const { code, message, result } = await kind.save(entry)
      if (code !== 200) return showToast(message)
      isSaved = true
      showToast('提交成功')
      await leave(result)
    })

  // The page that is left when the answer comes must be this one.
  onBackPress(from => from === 'backbutton' && isBusy.value)

  return { entry, form: reactive({ state, asked, isBusy, load, submit }) as RecordForm }
}
