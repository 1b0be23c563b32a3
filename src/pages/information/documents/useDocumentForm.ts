import { computed, reactive, toRefs } from 'vue'
import type { DocumentReply, Figure } from '@/api/erp/shared'
import type { Form } from '@/hooks/useForm'
import { usePage } from '@/shell/page'
import type { FormKind, TradeDocument } from './formKind'
import { createDocumentInfo } from './newDocument'
import { computeAmountDue, computeFeeTotal } from './rules/amounts'
import type { FormMode } from './rules/modes'
import { useDocument } from './useDocument'

export interface DocumentForm<Document extends TradeDocument> extends Form<Document, DocumentReply | null> {
  readonly kind: FormKind<Document>
  readonly mode: FormMode
  /** False on a posted document for those who may not change one. */
  readonly canSave: boolean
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

/** The form of a document with a discount and fees, which can go on to its money. */
export function useDocumentForm<Document extends TradeDocument>(kind: FormKind<Document>) {
  const page = usePage()
  const { form, mode, canSave, confirmSave } = useDocument<Document>({
    ...kind,
    create: query =>
      ({
        ...createDocumentInfo(),
        goodsInfo: [],
        cntrNo: '',
        orderDiscount: null,
        orderAmountOff: null,
        feeInfo: [],
        ...kind.create(query),
      }) as unknown as Document,
    open: record => ({ feeInfo: record.feeDetailInfo ?? [], ...kind.open?.(record) }) as Partial<Document>,
    figuresOf: doc => computeFigures(kind, doc),
  })

  const settle = () =>
    form.submitWith({
      beforeSave: (_, { confirm }) => confirmSave(kind.settle!.confirmation, confirm),
      savedText: kind.settle!.savedText ?? kind.words.saved,
      afterSave(reply) {
        // Never the id of the order that it was made from: that would settle the wrong document.
        const savedId = reply?.id || (form.isNew ? undefined : form.data.id)
        return page.redirect(savedId ? kind.settle!.routeOf(savedId) : kind.listRoute)
      },
    })

  const due = computed(() => form.data[kind.dueField])
  return reactive({ ...toRefs(form), kind, mode, canSave, due, settle }) as unknown as DocumentForm<Document>
}
