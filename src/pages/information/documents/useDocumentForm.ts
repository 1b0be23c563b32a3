import { computed, reactive, ref, toRefs, watch } from 'vue'
import type { SaveScenes } from '@/api/erp/documents'
import type { DocumentReply, Figure } from '@/api/erp/shared'
import { useForm, type Form } from '@/hooks/useForm'
import { usePage } from '@/shell/page'
import type { FormKind, TradeDocument } from './formKind'
import { createDocumentInfo } from './newDocument'
import { computeAmountDue, computeFeeTotal } from './rules/amounts'
import { fingerprint } from './rules/changes'
import { scenesOf, statusOf, type FormMode } from './rules/modes'
import { reviewReply } from './reviewReply'

export interface DocumentForm<Document extends TradeDocument> extends Form<Document, DocumentReply | null> {
  readonly kind: FormKind<Document>
  readonly mode: FormMode
  /** What the counterparty has to pay, or gets back. */
  readonly due: Figure | undefined
  /** Posts the document, and goes on to its money. */
  settle: () => Promise<void>
}

/** All that a document works out from its lines, discount and fees. Undefined while an entry is no number. */
function computeFigures<Document extends TradeDocument>(kind: FormKind<Document>, doc: Document) {
  const { orderWeight, orderOriginAmount } = kind.totalsOf(doc.goodsInfo)
  const { orderDiscount, orderAmountOff, feeInfo = [] } = doc
  const totalCost = computeFeeTotal(feeInfo)
  const due = computeAmountDue(kind.amounts, { orderOriginAmount, orderDiscount, orderAmountOff, totalCost })
  const figures = { orderWeight, orderOriginAmount, totalCost, [kind.dueField]: due }
  return Object.values(figures).includes(undefined) ? undefined : figures
}

/** The form of a document: a new one, one made from an order, a draft, or one that is posted already. */
export function useDocumentForm<Document extends TradeDocument>(kind: FormKind<Document>) {
  const page = usePage()
  const { id, title, editType = '', jumpType } = page.query
  if (title) page.setTitle(title)

  const loadSource = id ? kind.source?.loaderOf(page.query) : undefined
  const source = loadSource && kind.source
  const ownId = source ? undefined : id
  const mode = ref((ownId && kind.modes[editType]) || 'new')

  function open(record: Document) {
    if (statusOf(record) === 10) mode.value = 'draft'
    return { ...record, feeInfo: record.feeDetailInfo ?? [], ...kind.open?.(record) }
  }

  /** The user has agreed to a second customer or supplier of the same name. */
  let isNameConfirmed = false
  const save = (scenes: SaveScenes): ReturnType<typeof kind.save> =>
    kind.save({
      ...doc,
      ...computeFigures(kind, doc),
      ...(kind.confirmations.sameName && { confirmTheSameNameFlag: isNameConfirmed }),
      scenes,
    })

  // Also of a field that is hidden by now.
  const checkFigures = (data: Document) => (computeFigures(kind, data) ? undefined : '请输入正确的数字')

  const form = useForm<Document, DocumentReply | null, Partial<Document> | null>({
    create: () =>
      ({
        ...createDocumentInfo(),
        goodsInfo: [],
        cntrNo: '',
        orderDiscount: null,
        orderAmountOff: null,
        feeInfo: [],
        ...kind.create(page.query),
      }) as unknown as Document,
    load: id ? () => (loadSource ?? kind.load)(id) : undefined,
    open: record => ({ ...(source ? record : open(record as Document)), id }),
    isUnsaved: source?.isUnsaved,
    fingerprint,
    checks: [...kind.checks, checkFigures],
    beforeSave(_, { confirm }) {
      const confirmation = kind.confirmations.save[mode.value]
      return !confirmation || confirm(confirmation)
    },
    save: () => save(scenesOf[mode.value].post),
    creates: !ownId,
    async review(reply, { confirm }) {
      const verdict = await reviewReply(reply, confirm, kind.confirmations)
      isNameConfirmed ||= verdict === 'resend'
      return verdict
    },
    savedText: kind.words.saved,
    afterSave() {
      const exit = source?.exit ?? (jumpType === '2' && kind.listRoute)
      return exit ? page.redirect(exit) : page.back()
    },
    async confirmLeave(data, { confirm }): Promise<boolean> {
      const confirmation = kind.confirmations.leave(mode.value, data)
      const isKept = confirmation ? await confirm(confirmation) : false
      if (isKept)
        await form.submitWith({
          checks: [checkFigures],
          beforeSave: undefined,
          save: () => save(scenesOf[mode.value].keep),
        })
      // A second press of the back key takes the dialog away, not what was typed.
      return isKept === false
    },
  })
  const doc: Document = form.data

  watch(
    () => computeFigures(kind, doc),
    figures => Object.assign(doc, figures),
  )
  watch(
    () => doc.customerName ?? doc.supplierName,
    () => (isNameConfirmed = false),
  )

  const settle = () =>
    form.submitWith({
      beforeSave: (_, { confirm }) => confirm(kind.settle!.confirmation),
      savedText: kind.settle!.savedText ?? kind.words.saved,
      afterSave(reply) {
        // Never the id of the order that it was made from: that would settle the wrong document.
        const savedId = reply?.id || ownId
        return page.redirect(savedId ? kind.settle!.routeOf(savedId) : kind.listRoute)
      },
    })

  const due = computed(() => doc[kind.dueField])
  return reactive({ ...toRefs(form), kind, mode, due, settle }) as unknown as DocumentForm<Document>
}
