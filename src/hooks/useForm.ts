import { computed, nextTick, reactive, ref, shallowRef, watchEffect } from 'vue'
import { isAccepted, noResult, type ApiEnvelope } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { showToast } from '@/shell/feedback'
import { onBackPress, usePage } from '@/shell/page'
import { findFault, type Check } from '@/utils/checks'
import { copyOf, isAlike, mergeChanges, putInto, textOf } from '@/utils/merge'
import { checkAnswer } from '@/utils/refusals'
import { next, type Deed, type FormEvent, type FormState, type Order } from './formState'
import * as texts from './formTexts'
import { markChanges } from './markChanges'
import { markFault, showFault } from './showFault'
import type { Confirmation } from './useConfirm'
import { useFieldCheck } from './useFieldCheck'
import { useFormDraft } from './useFormDraft'
import type { LoadState } from './loadState'
import { useSubmit, type SendOptions, type Submitter } from './useSubmit'
import { useUnloadWarning } from './useUnloadWarning'

type Awaitable<Value> = Value | Promise<Value>

/** What a tap on "save" goes through, in this order. */
export interface SaveSteps<Data, Saved> extends Omit<SendOptions, 'creates'> {
  /** Tells this way to save from the form's others, also after a restart: "keep" for a draft. */
  deed?: Deed
  checks?: Check<Data>[] | ((data: Data) => Awaitable<Check<Data>[]>)
  /** Asks the user (`confirm`) or the gateway (`send`) what has to be asked first. Only true goes on. */
  beforeSave?: (data: Data, submitter: Submitter) => Awaitable<boolean | void>
  save: (data: Data) => Promise<ApiEnvelope<Saved>>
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
  /** Whether a save creates a record, and a second one another. By default: when the form has no `load`. */
  creates?: boolean
  /**
   * Works out, in place, what follows from the rest: amounts, a total. It is never taken from a draft or a colleague.
   * `isTyping` while the user may not be done with a field.
   */
  derive?: (data: Data, isTyping?: boolean) => void
  /**
   * Reads again what the record stands on (debts, stock), and answers the fields that this changes. A saved one tells that
   * of its own rows: it comes as it is now, and as it was.
   */
  renew?: (data: Data, ...saved: Data[]) => Promise<Partial<Data> | undefined>
  /** What a record that somebody has deleted must lose to go on as a new one: its number, its version. */
  asNew?: (data: Data) => Partial<Data>
  /** Why the user can't save the record any more, after a colleague has changed it. */
  whyFixed?: (data: Data) => string | undefined
  /** What is loaded is saved nowhere yet, so the form counts as changed: a return made from an order. */
  isUnsaved?: boolean
  /** The back key on a changed form; true leaves it. Without this the form is left at once. */
  confirmLeave?: (data: Data, submitter: Submitter) => Awaitable<boolean | void>
  /** Saves again and again, as a comment bar does. */
  staysOpen?: boolean
  /** For what a later start of the app has no use for: a code from a message, say. */
  hasDraft?: boolean
  /** What it is about, when the route doesn't say: a draft belongs to it. By default the question that opened the page. */
  subject?: unknown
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
  /** A save creates a record: a new form, or one whose record somebody has deleted. */
  readonly isNew: boolean
  /** A second button's save, which differs in some steps. */
  submitWith: (steps: Partial<SaveSteps<Data, Saved>>) => Promise<void>
  /** What the form holds now is no change of the user's: defaults that came late, say. */
  markUnchanged: () => Promise<void>
  /** Empties the form. */
  reset: () => Promise<void>
}

/** What belongs to one tap, until its last answer. */
const begin = <Steps, Saved>(steps: Steps) => ({
  steps,
  /** The gateway's words against it. */
  reason: '',
  saved: null as Saved | null,
  /** The user is asked once, also when it is sent again on top of a colleague's change. */
  answers: new Map<string, boolean | undefined>(),
  /** The form may be left, unless `confirmLeave` says no. */
  isLeaving: false,
})

/** The main button's. */
const SAVE = 'save'
const SUBMITTED = '提交成功'

/**
 * Every form of the app. It can't be saved before its record is there, one tap is one save, and what was typed stays
 * until the gateway has it. The rules are those of `formState.ts`; here they meet the screen, the phone and the gateway.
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
    derive,
    renew,
    asNew,
    whyFixed,
    creates = !options.load,
    isUnsaved = false,
    confirmLeave,
    staysOpen = false,
    hasDraft = !staysOpen,
    subject,
  } = options
  type Steps = SaveSteps<Data, Saved>
  const page = usePage()
  const submitter = useSubmit()
  const { isBusy, isWaiting, run, wait, send, deliver, confirm } = submitter
  const checkFields = useFieldCheck(!options.load)
  const data = reactive(create()) as Data
  if (derive) watchEffect(() => derive(data, true))

  const state = shallowRef<FormState<Data>>({
    phase: 'loading',
    isNew: creates,
    base: copyOf(data),
    mine: copyOf(data),
  })
  const loadState = ref<LoadState>('loading')
  const unchanged = computed(() => textOf(state.value.base))
  const isChanged = computed(
    () =>
      loadState.value === 'ready' &&
      state.value.phase !== 'saved' &&
      (isUnsaved || textOf(data) !== unchanged.value),
  )
  const isDoubted = () => Boolean(state.value.doubted ?? state.value.sending)

  const draft = hasDraft
    ? useFormDraft<FormState<Data>>({
        read: () => (isChanged.value || isDoubted() ? { ...state.value, mine: data } : undefined),
        isDoubted,
        isLoading: () => loadState.value !== 'ready',
        isSaving: () => isBusy.value,
        subject,
      })
    : undefined

  let tap = begin<Steps, Saved>(options)
  /** The ways to save, by their `deed`: a save in doubt may be another than the one that is tapped now. */
  const known = new Map<Deed, Steps>([[SAVE, options]])

  /** An earlier form has left this one's content. */
  let isRestored = false
  /** The record as it came last, and whether its changes stand out on the screen. */
  let held: string | undefined
  let areMarked = false
  /** Asked for while the phone still looks for a draft. */
  let coming: Promise<ApiEnvelope<Loaded>> | undefined

  async function act(event: FormEvent<Data>): Promise<void> {
    derive?.(data)
    const before = { ...state.value, mine: copyOf(data) }
    const [after, orders] = next(before, event, derive)
    state.value = after
    if (event.type === 'read') await show(before, after)
    for (const order of orders) await carryOut[order]()
  }

  /** What the user typed stands there first, so that the rows which others have changed can be marked. */
  async function show(before: FormState<Data>, { base, mine }: FormState<Data>) {
    const put = (content: Data) => putInto(data, copyOf(content))
    if (loadState.value !== 'ready' && !isRestored) return put(mine)
    loadState.value = 'ready'
    await nextTick()
    if (!page.isShown()) return put(mine)
    const theirs = mergeChanges(before.base, before.mine, base, 'fresh')
    areMarked = await markChanges(
      () => put(theirs),
      () => put(mine),
    )
  }

  async function read(): Promise<FormEvent<Data>> {
    const { phase, isNew, cause, doubted, base } = state.value
    // What the record stands on is renewed in an older form only: one that was just opened has read it.
    const isOlder = phase !== 'loading' || isRestored
    const fields = isNew && isOlder && (await renew?.(copyOf(data)))
    if (fields) {
      const mine = { ...copyOf(data), ...fields }
      return { type: 'read', record: base, mine, isSame: isAlike(mine, data) }
    }
    // A record that was deleted, and goes on as a new one, has nothing to read either.
    if (!options.load || isNew !== creates)
      return phase === 'loading' ? { type: 'read', record: base } : { type: 'unread' }
    const answer = await (coming ?? options.load())
    if (!isAccepted(answer) || !answer.result) {
      checkAnswer(isAccepted(answer) ? noResult : answer, { isSilent: cause === 'refused' })
      if (!asNew || isNew || (phase === 'loading' && !isRestored)) return { type: 'unread' }
      // "Reversed" says more than that the save was refused.
      if (!isAccepted(answer) && answer.message !== noResult.message)
        tap.reason = answer.message || tap.reason
      return { type: 'gone' }
    }
    const record = { ...base, ...(open ? open(answer.result) : answer.result) } as Data
    const mine = { ...copyOf(data), ...(isOlder && (await renew?.(copyOf(data), record, base))) }
    const text = JSON.stringify(answer.result)
    const isSame = text === held && isAlike(mine, data)
    held = text
    const isDone = doubted && (known.get(doubted.deed)?.isDoneIn?.(record) ?? true)
    return { type: 'read', record, mine, isSame, isDone }
  }

  async function confirmOnce(confirmation: Confirmation) {
    const { answers } = tap
    const question = JSON.stringify(confirmation)
    const answer = answers.get(question) ?? (await confirm(confirmation))
    answers.set(question, answer)
    return answer
  }

  async function isReady() {
    const { checks = [], beforeSave } = tap.steps
    // A weight of "12,5" is not "0 or less", as a check of the amounts would say.
    const fault = checkFields() ?? findFault(Array.isArray(checks) ? checks : await checks(data), data)
    if (fault) return void showFault(fault)
    return !beforeSave || beforeSave(data, { ...submitter, confirm: confirmOnce })
  }

  async function sendData() {
    const { steps } = tap
    const outcome = await deliver(() => steps.save(data), steps)
    if (outcome.type === 'accepted') {
      tap.saved = outcome.answer.result
      const verdict = (await steps.review?.(tap.saved, submitter)) ?? 'saved'
      return act(verdict === 'saved' ? { type: 'accepted', staysOpen } : { type: verdict })
    }
    if (outcome.type === 'refused') {
      tap.reason = outcome.answer.reason ?? outcome.answer.message
      if (tap.reason && page.isShown()) markFault(tap.reason)
    }
    if (outcome.type !== 'unsent') void steps.readAgain?.()
    // A save that creates no record can be sent again without harm: it sets the same values.
    const isHarmless = outcome.type === 'lost' && !state.value.isNew && !options.load
    return act({ type: isHarmless ? 'unsent' : outcome.type })
  }

  /** Asks in a dialog that holds the gateway's reason, in place of the toast that has told it. */
  function tell(confirmation: Confirmation) {
    showToast('')
    return confirm(confirmation)
  }
  const follow = async (answer: Promise<boolean | undefined>) => act({ type: (await answer) ? 'yes' : 'no' })

  const carryOut: Record<Order, () => unknown> = {
    async read() {
      const reading = state.value.phase === 'loading' ? read() : wait(read, '正在核对')
      const event = await reading.catch((error: unknown): FormEvent<Data> => {
        if (error instanceof RequestFailure) return { type: 'unread' }
        throw error
      })
      return act(event)
    },
    prepare: async () => act({ type: (await isReady()) ? 'ready' : 'stopped' }),
    keep: () => draft?.keep(),
    send: sendData,
    forget() {
      isRestored = false
      return draft?.forget()
    },
    finish() {
      const { savedText = SUBMITTED, afterSave } = tap.steps
      // A deleted record goes on as a new one, for which the text of a change is wrong. An empty text takes an old
      // toast away.
      showToast(savedText && state.value.isNew !== creates ? SUBMITTED : savedText)
      return afterSave ? afterSave(tap.saved, data) : staysOpen || page.back()
    },
    back: () => page.back(),
    becomeNew: () => void Object.assign(data, asNew!(data)),
    askLeave: () => void (tap.isLeaving = true),
    askLeaveInDoubt: async () => (await confirm(texts.leaveInDoubt)) && page.back(),
    askMaybeSaved: () => follow(confirmOnce(texts.resendAnyway)),
    async askChanged() {
      const why = whyFixed?.(data)
      if (!why) return follow(tell(texts.changedMeanwhile(tap.reason, areMarked)))
      await tell(texts.fixedMeanwhile(why))
      return act({ type: 'no' })
    },
    askGone: () => follow(tell(texts.goneMeanwhile(tap.reason))),
    tellRestored: () => showToast(texts.restored(areMarked)),
    tellArrived: () => showToast(texts.ARRIVED),
    tellUnsaved: () => showToast(texts.UNSAVED, 3000, false),
    tellUnknown: () => showToast(texts.MAYBE_SAVED, 3000, false),
  }

  /**
   * What an earlier form has left. Whether a new record was saved only its user can tell: he may have looked. With the
   * back key he leaves the question to the next form.
   */
  async function restore() {
    const [left, isOffered] = (await draft?.take()) ?? []
    if (!left) return
    const isAsked = left.isNew && Boolean(left.sending ?? left.doubted) && !isOffered
    const goesOn = isAsked ? await confirm(texts.goOnInDoubt) : undefined
    if (goesOn === false) return draft?.forget()
    if (isAsked && !goesOn) return 'unanswered'
    isRestored = true
    state.value = next(left, { type: 'started', isUnsent: goesOn })[0]
    putInto(data, copyOf(state.value.mine))
  }

  async function load() {
    loadState.value = 'loading'
    coming = options.load?.()
    coming?.catch(() => {})
    if ((await restore()) === 'unanswered') return void page.back()
    await carryOut.read()
    coming = undefined
    loadState.value = state.value.phase === 'loading' ? 'failed' : 'ready'
    if (loadState.value === 'ready' && !isRestored) await markUnchanged()
  }
  void load()

  /** After the next drawing: what fields fill in when they appear is no change of the user's. */
  async function markUnchanged() {
    await nextTick()
    await act({ type: 'drawn' })
  }

  function reset() {
    for (const field of Object.keys(data)) delete data[field as keyof Data]
    Object.assign(data, create())
    return markUnchanged()
  }

  /** From the tap to the last answer. */
  const perform = (event: FormEvent<Data>, own: Steps) =>
    run(async () => {
      tap = begin<Steps, Saved>(own)
      if (loadState.value !== 'ready') return
      try {
        await act(event)
      } catch (error) {
        // An upload that failed, say: it has told why.
        await act({ type: 'stopped' })
        throw error
      } finally {
        // The reason of the failure is shown first. Whoever leaves a doubtful form by the back key was asked before.
        if ((await draft?.afterSave()) && event.type === 'save')
          setTimeout(() => showToast(isDoubted() ? texts.MAYBE_SAVED : texts.LEFT_BEHIND, 3000, false), 1500)
      }
    })

  function submitWith(own: Partial<Steps>) {
    const { deed = SAVE } = own
    const whole = { ...options, ...own }
    known.set(deed, whole)
    return perform({ type: 'save', deed }, whole)
  }

  async function leave() {
    await perform({ type: 'leave' }, known.get(state.value.doubted?.deed ?? SAVE) ?? options)
    // The question may save the form, which is an action of its own.
    if (tap.isLeaving && (await confirmLeave!(data, submitter))) await page.back()
  }

  if (confirmLeave)
    onBackPress(from => {
      if (from !== 'backbutton' || isWaiting.value || !(isChanged.value || isDoubted())) return false
      void leave()
      return true
    })
  useUnloadWarning(() => isChanged.value)

  const submit = () => submitWith({})
  const isNew = computed(() => state.value.isNew)
  const actions = { load, submit, submitWith, markUnchanged, reset, run, wait, send, confirm }
  return reactive({ data, state: loadState, isNew, isBusy, isChanged, ...actions }) as Form<Data, Saved>
}
