import { computed, nextTick, reactive, ref } from 'vue'
import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import { showToast } from '@/shell/feedback'
import { onBackPress, usePage } from '@/shell/page'
import { findFault, type Check } from '@/utils/checks'
import { copyOf, holdsChanges, mergeChanges, putInto } from '@/utils/merge'
import { changedMeanwhile, LEFT_BEHIND, MAYBE_SAVED, maybeSaved } from './formTexts'
import { markChanges } from './markChanges'
import { markFault, showFault } from './showFault'
import type { Confirmation } from './useConfirm'
import { useFieldCheck } from './useFieldCheck'
import { useFormDraft } from './useFormDraft'
import { useRecord, type LoadState } from './useRecord'
import { useSubmit, type SendOptions, type Submitter } from './useSubmit'
import { useUnloadWarning } from './useUnloadWarning'

type Awaitable<Value> = Value | Promise<Value>
/** What the user has answered before one save: it may be sent again, on top of a colleague's change. */
type Answers = Map<string, boolean | undefined>

/** What a tap on "save" goes through, in this order. */
export interface SaveSteps<Data, Saved> extends SendOptions {
  checks?: Check<Data>[] | ((data: Data) => Awaitable<Check<Data>[]>)
  /** Asks the user (`confirm`) or the gateway (`send`) what has to be asked first. Only true goes on. */
  beforeSave?: (data: Data, submitter: Submitter) => Awaitable<boolean | void>
  save: (data: Data) => Promise<ApiEnvelope<Saved>>
  /** Whether a second save would write a second record. By default: when the form has no `load`. */
  creates?: boolean
  /** For a save that does more than keep the fields: whether the record, read again, shows that done. */
  isDoneIn?: (record: Data) => boolean
  /** For gateways that answer 200 without having saved. */
  review?: (saved: Saved, submitter: Submitter) => Awaitable<'saved' | 'resend' | 'refused'>
  /** The toast; none when it is empty. */
  savedText?: string
  /**
   * Where the form goes then. By default back, unless it `staysOpen`. Nothing is `saved` when the answer was lost, and
   * only the record tells.
   */
  afterSave?: (saved: Saved | null, data: Data) => unknown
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
  /** For what a later start of the app has no use for: a code from a message, say. */
  hasDraft?: boolean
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
 * keeps what was typed. When the record has changed meanwhile, the form reads it again, below what was typed.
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
  const {
    create,
    open,
    fingerprint = fingerprintOf,
    confirmLeave,
    staysOpen = false,
    hasDraft = !staysOpen,
  } = options
  type Steps = SaveSteps<Data, Saved>
  const page = usePage()
  const submitter = useSubmit()
  const { isBusy, isWaiting, run, wait, send, doubt, confirm } = submitter
  const checkFields = useFieldCheck(!options.load)
  const data = reactive(create()) as Data

  const unchanged = ref<string>()
  const isSaved = ref(false)
  const isChanged = computed(
    () => unchanged.value !== undefined && !isSaved.value && fingerprint(data) !== unchanged.value,
  )

  /** The record as it was read last, and the form that it gave: what differs from that is the user's. */
  let held = ''
  let base = copyOf(data)
  const openRecord = (record: Loaded & {}): Partial<Data> => (open ? open(record) : record)

  /** After the next drawing: what fields fill in when they appear is no change of the user's. */
  async function markUnchanged() {
    await nextTick()
    base = copyOf(data)
    unchanged.value = fingerprint(data)
  }

  function reset() {
    for (const field of Object.keys(data)) delete data[field as keyof Data]
    Object.assign(data, create())
    return markUnchanged()
  }

  const record = useRecord(
    () => options.load!(),
    loaded => {
      held = JSON.stringify(loaded)
      Object.assign(data, openRecord(loaded))
    },
  )
  const { state } = record

  async function load() {
    if (options.load) await record.load()
    else state.value = 'ready'
    if (state.value !== 'ready') return
    await markUnchanged()
    if (options.isUnsaved) unchanged.value = ''
    await restore()
  }

  /** A new record that was sent without an answer. */
  let mayExist = false
  const draft =
    hasDraft &&
    useFormDraft(
      () => (isChanged.value ? { data, base, mayExist } : undefined),
      () => isBusy.value,
    )

  /** Goes on with what an earlier form of this route has left: the app was ended, or a save failed after the user had gone. */
  async function restore() {
    const left = draft && (await draft.take())
    if (!left) return
    putInto(data, options.load ? mergeChanges(left.base, left.data, copyOf(data)) : left.data)
    if (left.mayExist) doubt(true)
    showToast('已恢复上次没有保存的内容')
  }
  void load()

  /** A save without an answer: whether it has arrived only the record can tell. */
  let doubted: Steps | undefined

  /** Reads the record again after a save that failed, and puts what was typed on top of it. */
  async function lookAgain(reason = ''): Promise<'unknown' | 'same' | 'saved' | 'changed' | 'agreed'> {
    const answer = await send(() => options.load!(), { waitText: '正在核对', isSilent: Boolean(reason) })
    if (!answer?.result) return 'unknown'
    const text = JSON.stringify(answer.result)
    if (text === held) return 'same'
    const fresh = { ...base, ...openRecord(answer.result) }
    const hasArrived =
      doubted && holdsChanges(base, data, fresh) && (!doubted.isDoneIn || doubted.isDoneIn(fresh))
    const merged = hasArrived ? fresh : mergeChanges(base, copyOf(data), fresh)
    held = text
    base = copyOf(fresh)
    doubted = undefined
    const areMarked = await markChanges(() => putInto(data, copyOf(merged)))
    if (!options.isUnsaved) unchanged.value = fingerprint(fresh)
    if (hasArrived) return 'saved'
    showToast('')
    return (await confirm(changedMeanwhile(reason, areMarked))) ? 'agreed' : 'changed'
  }

  function finish({ savedText = '提交成功', afterSave }: Steps, saved: Saved | null) {
    if (staysOpen) unchanged.value = fingerprint(data)
    else isSaved.value = true
    if (savedText) showToast(savedText)
    return afterSave ? afterSave(saved, data) : staysOpen || page.back()
  }

  async function save(steps: Steps, answers: Answers): Promise<unknown> {
    const { creates = !options.load, review } = steps
    let refusal: ApiEnvelope<Saved> | undefined
    let hasFailed = false
    const request = async () => {
      const answer = await steps.save(data)
      if (!isAccepted(answer)) refusal = answer
      return answer
    }
    function readAgain() {
      hasFailed = true
      void steps.readAgain?.()
    }
    const answer = await send(request, { ...steps, creates, readAgain })
    if (answer) {
      const verdict = (await review?.(answer.result, submitter)) ?? 'saved'
      if (verdict === 'saved') return finish(steps, answer.result)
      return verdict === 'resend' && save(steps, answers)
    }
    mayExist ||= Boolean(creates && hasFailed && !refusal)
    if (refusal?.message && page.isShown()) markFault(refusal.message)
    if (!hasFailed || creates || !options.load) return
    if (!refusal) doubted = steps
    const found = await lookAgain(refusal?.message)
    if (found === 'saved') return finish(steps, null)
    if (found === 'agreed') return attempt(steps, answers)
    if (doubted) showToast(found === 'same' ? '内容尚未保存，请重试' : MAYBE_SAVED, 3000, false)
  }

  async function attempt(steps: Steps, answers: Answers = new Map()): Promise<unknown> {
    if (doubted) {
      const isSameSave = doubted.save === steps.save
      const found = await lookAgain()
      if (found === 'saved' && isSameSave) return finish(steps, null)
      if (found === 'unknown') return showToast(MAYBE_SAVED, 3000, false)
      if (found === 'changed') return
    }
    const { checks = [], beforeSave } = steps
    const fault = findFault(Array.isArray(checks) ? checks : await checks(data), data) ?? checkFields()
    if (fault) return showFault(fault)
    async function confirmOnce(confirmation: Confirmation) {
      const question = JSON.stringify(confirmation)
      const answer = answers.get(question) ?? (await confirm(confirmation))
      answers.set(question, answer)
      return answer
    }
    if (!beforeSave || (await beforeSave(data, { ...submitter, confirm: confirmOnce })))
      await save(steps, answers)
  }

  const submitWith = (own: Partial<Steps>) =>
    run(async () => {
      if (state.value !== 'ready') return
      // Saved, but the next page did not open: a second save would write a second record.
      if (isSaved.value) return page.back()
      try {
        await attempt({ ...options, ...own })
      } finally {
        // The reason stands there first.
        if (draft && (await draft.settle()))
          setTimeout(() => showToast(mayExist ? MAYBE_SAVED : LEFT_BEHIND, 3000, false), 1500)
      }
    })

  async function leave() {
    if (doubted) {
      const steps = doubted
      const found = await lookAgain()
      if (found === 'saved') return finish(steps, null)
      if (found === 'changed' || found === 'agreed') return
      if (found === 'unknown') return (await confirm(maybeSaved)) && page.back()
    }
    return (await confirmLeave!(data, submitter)) && page.back()
  }

  if (confirmLeave)
    onBackPress(from => {
      if (from !== 'backbutton' || isWaiting.value || !(isChanged.value || doubted)) return false
      void leave()
      return true
    })
  useUnloadWarning(() => isChanged.value)

  const submit = () => submitWith({})
  const actions = { load, submit, submitWith, markUnchanged, reset, run, wait, send, confirm }
  return reactive({ data, state, isBusy, isChanged, ...actions }) as Form<Data, Saved>
}
