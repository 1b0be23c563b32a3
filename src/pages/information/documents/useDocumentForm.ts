import { computed, reactive, ref, toRefs, watch } from 'vue'
import type { FeeLine } from '@/api/erp/documents'
import type { DocumentReply, Figure } from '@/api/erp/shared'
import { useForm, type FormStatus } from '@/hooks/useForm'
import { formatTime } from '@/mixins/commonMixins'
import { usePage } from '@/shell/page'
import { getItem } from '@/utils/storage'
import type { FormKind, TradeDocument } from './formKind'
import { computeAmountDue, computeFeeTotal } from './rules/amounts'
import { fingerprint } from './rules/changes'
import type { LineTotals } from '../components/lines'
import { isDraftSave, scenesOf, type FormMode } from './rules/modes'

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

export interface DocumentForm<Document extends TradeDocument = TradeDocument> extends FormStatus {
  readonly kind: FormKind<Document>
  readonly doc: Document
  /** What the counterparty has to pay. */
  readonly due: Figure | undefined
  readonly mode: FormMode
  /** For everything else that a second tap must not start again. */
  run: (work: () => Promise<unknown>) => Promise<void>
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
  const page = usePage()
  const { id, title, editType = '', jumpType } = page.query
  if (title) page.setTitle(title)
  const mode = ref(kind.modes[editType] ?? 'new')

  const form = useForm<Document, DocumentReply | null>({
    create: () => ({ ...createTrade(), ...kind.create(page.query) }) as Document,
    load: id ? () => kind.load(id) : undefined,
    open(record) {
      if (kind.isDraft(record)) mode.value = 'draft'
      return { ...kind.open(record), id }
    },
    fingerprint,
    checks: kind.checks,
    save: doc => kind.save({ ...doc, scenes: scenesOf[mode.value].post }),
    review,
    savedText: kind.words.saved,
    afterSave: () => (jumpType === '2' ? page.redirect(kind.listRoute) : page.back()),
    confirmLeave,
  })
  const doc = form.data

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

  async function review(reply: DocumentReply | null) {
    if (reply?.repeatFlag) {
      doc.confirmTheSameNameFlag = Boolean(await form.confirm(kind.questions.sameName))
      return doc.confirmTheSameNameFlag ? 'resend' : 'refused'
    }
    if (!reply?.hasError) return 'saved'
    await form.confirm({ ...kind.questions.inTheWay, inTheWay: reply.associateDocumentInfo ?? [] })
    return 'refused'
  }

  const submit = (isSettling = false) =>
    form.submitWith({
      beforeSave() {
        doc.confirmTheSameNameFlag = false
        return form.confirm(
          kind.questions[isSettling ? 'settle' : mode.value === 'posted' ? 'change' : 'post'],
        )
      },
      ...(isSettling && { afterSave: reply => page.redirect(kind.settleRoute(reply?.id || id || '')) }),
    })

  async function confirmLeave(): Promise<boolean> {
    const isKept = kind.asksToLeave(doc) && (await form.confirm(kind.questions.leave))
    // A second press of the back key takes the dialog away, not what was typed.
    if (!isKept) return isKept === false
    const scenes = scenesOf[mode.value].keep
    await form.submitWith({
      checks: [],
      save: () => kind.save({ ...doc, scenes }),
      review: isDraftSave(scenes) ? undefined : review,
    })
    return false
  }

  const own = { kind, doc, due, mode, setTotals, setFees, submit }
  return reactive({ ...toRefs(form), ...own }) as unknown as DocumentForm<Document>
}
