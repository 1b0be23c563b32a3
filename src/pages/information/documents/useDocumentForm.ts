import { computed, nextTick, reactive, ref, watch } from 'vue'
import type { FeeLine, SaveScenes } from '@/api/erp/documents'
import type { Figure } from '@/api/erp/shared'
import { useGuard } from '@/hooks/useGuard'
import { formatTime } from '@/mixins/commonMixins'
import { showLoading, showToast } from '@/shell/feedback'
import { navigateBack, redirectTo } from '@/shell/navigation'
import { onBackPress, usePage } from '@/shell/page'
import { getItem } from '@/utils/storage'
import type { FormKind, TradeDocument } from './formKind'
import { computeAmountDue, computeFeeTotal } from './rules/amounts'
import { fingerprint } from './rules/changes'
import { findFault } from './rules/checks'
import type { LineTotals } from './rules/lines'
import { isDraftSave, scenesOf, type FormMode } from './rules/modes'
import { useQuestions, type Asked } from './useQuestions'
import { useRecord } from './useRecord'

const createTrade = (): TradeDocument => ({
  orderDiscount: null,
  orderAmountOff: null,
  feeInfo: [],
  totalCost: 0,
  orderDate: formatTime(new Date()),
  orderBusinessUserId: getItem<string>('userId') || null,
  orderBusinessUserName: getItem<string>('nickName') || null,
  attachmentInfo: [],
  memo: '',
})

export interface DocumentForm<Document extends TradeDocument = TradeDocument> {
  readonly kind: FormKind<Document>
  readonly doc: Document
  /** What the counterparty has to pay. */
  readonly due: Figure | undefined
  readonly mode: FormMode
  readonly state: 'loading' | 'failed' | 'ready'
  readonly asked: Asked | undefined
  readonly isBusy: boolean
  /** For everything else that a second tap must not start again. */
  run: (work: () => Promise<unknown>) => Promise<void>
  load: () => Promise<unknown>
  setTotals: (totals: LineTotals) => void
  setFees: (fees: FeeLine[]) => void
  /** Posts or changes the document after its checks and a question; then goes on to its money when it is settled. */
  submit: (isSettling?: boolean) => Promise<void>
}

/**
 * The form of every document: new, a draft, or one that counts already. It can't be saved before its record is there,
 * and from a tap to the last answer nothing else happens to it.
 */
export function useDocumentForm<Document extends TradeDocument>(kind: FormKind<Document>) {
  const { query, setTitle } = usePage()
  const { id, title, editType = '', jumpType } = query
  if (title) setTitle(title)

  const doc = reactive({ ...createTrade(), ...kind.create(query) }) as unknown as Document
  const mode = ref(kind.modes[editType] ?? 'new')
  const { isBusy, run } = useGuard()
  const { asked, ask } = useQuestions()

  let unchanged = ''
  let isSaved = false
  const isChanged = () => state.value === 'ready' && !isSaved && fingerprint(doc) !== unchanged

  /** What the line editor adds up when it appears is no change of the user's. */
  async function startHere() {
    await nextTick()
    unchanged = fingerprint(doc)
  }

  const { state, load: loadRecord } = useRecord(
    () => kind.load(id!),
    record => {
      Object.assign(doc, kind.open(record), { id })
      if (kind.isDraft(record)) mode.value = 'draft'
    },
  )
  if (!id) state.value = 'ready'
  const load = () => loadRecord().then(startHere)
  void (id ? load() : startHere())

  const due = computed(() => (doc as { [field in typeof kind.dueField]?: Figure })[kind.dueField])
  watch(
    // Nothing is due before the lines have been added up for the first time.
    () => doc.orderOriginAmount !== undefined && computeAmountDue(kind.amounts, doc),
    amount => amount && Object.assign(doc, { [kind.dueField]: amount }),
    { flush: 'sync' },
  )

  function setTotals({ orderWeight, orderOriginAmount }: LineTotals) {
    doc.orderWeight = orderWeight ?? doc.orderWeight
    doc.orderOriginAmount = orderOriginAmount ?? doc.orderOriginAmount
  }

  function setFees(fees: FeeLine[]) {
    doc.feeInfo = fees
    doc.totalCost = computeFeeTotal(fees) ?? doc.totalCost
  }

  async function save(scenes: SaveScenes, isSettling = false): Promise<unknown> {
    const isDraft = isDraftSave(scenes)
    if (!isDraft) showLoading('正在提交')
    const { code, message, result } = await kind.save({ ...doc, scenes })
    if (code !== 200) return showToast(message)
    if (result?.repeatFlag && !isDraft) {
      if (!(await ask(kind.questions.sameName))) return
      doc.confirmTheSameNameFlag = true
      return save(scenes, isSettling)
    }
    if (result?.hasError && !isDraft) return ask(kind.questions.inTheWay, result.associateDocumentInfo ?? [])
    isSaved = true
    showToast(kind.words.saved)
    if (isSettling) return redirectTo(kind.settleRoute(result?.id || id || ''))
    return jumpType === '2' ? redirectTo(kind.listRoute) : navigateBack()
  }

  const submit = (isSettling = false) =>
    run(async () => {
      // Saved, but the next page did not open: a second save would write a second document.
      if (isSaved) return navigateBack()
      const fault = findFault(kind.checks, doc)
      if (fault) return showToast(fault)
      const question = isSettling ? 'settle' : mode.value === 'posted' ? 'change' : 'post'
      if (!(await ask(kind.questions[question]))) return
      doc.confirmTheSameNameFlag = false
      await save(scenesOf[mode.value].post, isSettling)
    })

  async function leave() {
    const isKept = await ask(kind.questions.leave)
    // A second press of the back key takes the question away, not what was typed.
    if (isKept === undefined) return
    await (isKept ? save(scenesOf[mode.value].keep) : navigateBack())
  }

  onBackPress(from => {
    if (from !== 'backbutton') return false
    if (isBusy.value) return true
    if (!isChanged() || !kind.asksToLeave(doc)) return false
    void run(leave)
    return true
  })

  const form = { kind, doc, due, mode, state, asked, isBusy, run, load, setTotals, setFees, submit }
  return reactive(form) as unknown as DocumentForm<Document>
}
