import { computed, nextTick, reactive, ref } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { showToast } from '@/shell/feedback'
import { onBackPress, usePage } from '@/shell/page'
import { findFault, type Check } from '@/utils/checks'
import { useFieldCheck } from './useFieldCheck'
import { useRecord, type LoadState } from './useRecord'
import { useSubmit, type SendOptions, type Submitter } from './useSubmit'
import { useUnloadWarning } from './useUnloadWarning'

type Awaitable<Value> = Value | Promise<Value>

/** What a tap on "save" goes through, in this order. */
export interface SaveSteps<Data, Saved> extends SendOptions {
  checks?: Check<Data>[] | ((data: Data) => Awaitable<Check<Data>[]>)
  /** Asks the user (`confirm`) or the gateway (`send`) what has to be asked first. Only true goes on. */
  beforeSave?: (data: Data, submitter: Submitter) => Awaitable<boolean | void>
  save: (data: Data) => Promise<ApiEnvelope<Saved>>
  /** Whether a second save would write a second record. By default: when the form has no `load`. */
  creates?: boolean
  /** For gateways that answer 200 without having saved. */
  review?: (saved: Saved, submitter: Submitter) => Awaitable<'saved' | 'resend' | 'refused'>
  /** The toast; none when it is empty. */
  savedText?: string
  /** Where the form goes then. By default back, unless it `staysOpen`. */
  afterSave?: (saved: Saved, data: Data) => unknown
}

export interface FormOptions<Data, Saved, Loaded> extends SaveSteps<Data, Saved> {
  /** The empty form. */
  create: () => Data
  /** Left out for a new record: `load: id ? () => storage.load(id) : undefined`. */
  load?: () => Promise<ApiEnvelope<Loaded>>
  /** The fields that a loaded record gives the form; by default its own. */
  open?: (record: Loaded & {}) => Partial<Data>
  /** What is loaded is saved nowhere yet, so the form counts as changed: a return made from an order. */
  isUnsaved?: boolean
  /** Two of them differ when the user has changed the form in between. */
  fingerprint?: (data: Data) => string
  /** The back key on a changed form; true leaves it. Without this the form is left at once. */
  confirmLeave?: (data: Data, submitter: Submitter) => Awaitable<boolean | void>
  /** Saves again and again, as a comment bar does. */
  staysOpen?: boolean
}

/** What the frame around any form's fields needs of it. */
export interface FormStatus {
  readonly state: LoadState
  readonly isBusy: boolean
  readonly isChanged: boolean
  load: () => Promise<void>
  submit: () => Promise<void>
}

export interface Form<Data, Saved> extends FormStatus, Pick<Submitter, 'run' | 'wait' | 'send' | 'confirm'> {
  readonly data: Data
  /** A second button's save, which differs in some steps. */
  submitWith: (steps: Partial<SaveSteps<Data, Saved>>) => Promise<void>
  /** What the form holds now is no change of the user's: defaults that came late, say. */
  markUnchanged: () => Promise<void>
  /** Empties the form. */
  reset: () => Promise<void>
}

/** A field that was typed into and emptied again has not changed. */
const fingerprintOf = (data: object) =>
  JSON.stringify(data, (_, value: unknown) => (value === null || value === '' ? undefined : value))

/**
 * Every form of the app. It can't be saved before its record is there, one tap is one save, and a save that fails
 * keeps what was typed.
 *
 *   const form = useForm({
 *     create: (): StorageRecord => ({ storageName: null }),
 *     load: id ? () => storage.load(id) : undefined,
 *     checks: [demand('storageName', '请输入店仓名称')],
 *     save: storage.save,
 *   })
 */
export function useForm<Data extends object, Saved, Loaded = Data>(
  options: FormOptions<Data, Saved, Loaded>,
): Form<Data, Saved> {
  const { create, open, fingerprint = fingerprintOf, confirmLeave, staysOpen = false } = options
  const page = usePage()
  const submitter = useSubmit()
  const { isBusy, isWaiting, run, wait, send, confirm } = submitter
  const checkFields = useFieldCheck()
  const data = reactive(create()) as Data

  const unchanged = ref<string>()
  const isSaved = ref(false)
  const isChanged = computed(
    () => unchanged.value !== undefined && !isSaved.value && fingerprint(data) !== unchanged.value,
  )

  /** After the next drawing: what fields fill in when they appear is no change of the user's. */
  async function markUnchanged() {
    await nextTick()
    unchanged.value = fingerprint(data)
  }

  function reset() {
    for (const field of Object.keys(data)) delete data[field as keyof Data]
    Object.assign(data, create())
    return markUnchanged()
  }

  const record = useRecord(
    () => options.load!(),
    loaded => Object.assign(data, open ? open(loaded) : loaded),
  )
  const { state } = record

  async function load() {
    if (options.load) await record.load()
    else state.value = 'ready'
    if (state.value !== 'ready') return
    if (options.isUnsaved) unchanged.value = ''
    else await markUnchanged()
  }
  void load()

  async function save(steps: SaveSteps<Data, Saved>): Promise<unknown> {
    const { creates = !options.load, review, savedText = '提交成功', afterSave } = steps
    const answer = await send(() => steps.save(data), { ...steps, creates })
    if (!answer) return
    const verdict = (await review?.(answer.result, submitter)) ?? 'saved'
    if (verdict !== 'saved') return verdict === 'resend' && save(steps)
    if (staysOpen) unchanged.value = fingerprint(data)
    else isSaved.value = true
    if (savedText) showToast(savedText)
    return afterSave ? afterSave(answer.result, data) : staysOpen || page.back()
  }

  const submitWith = (own: Partial<SaveSteps<Data, Saved>>) =>
    run(async () => {
      if (state.value !== 'ready') return
      // Saved, but the next page did not open: a second save would write a second record.
      if (isSaved.value) return page.back()
      const steps = { ...options, ...own }
      const { checks = [], beforeSave } = steps
      const fault = findFault(Array.isArray(checks) ? checks : await checks(data), data) ?? checkFields()
      if (fault) return showToast(fault)
      if (!beforeSave || (await beforeSave(data, submitter))) await save(steps)
    })

  if (confirmLeave)
    onBackPress(from => {
      if (from !== 'backbutton' || isWaiting.value || !isChanged.value) return false
      void Promise.resolve(confirmLeave(data, submitter)).then(isLeaving => (isLeaving ? page.back() : false))
      return true
    })
  useUnloadWarning(() => isChanged.value)

  const submit = () => submitWith({})
  const actions = { load, submit, submitWith, markUnchanged, reset, run, wait, send, confirm }
  return reactive({ data, state, isBusy, isChanged, ...actions }) as Form<Data, Saved>
}
