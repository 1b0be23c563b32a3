import { computed, watch } from 'vue'
import type { SaveScenes } from '@/api/erp/documents'
import type { DocumentReply } from '@/api/erp/shared'
import type { Confirm, Confirmation } from '@/hooks/useConfirm'
import { useForm } from '@/hooks/useForm'
import type { DocumentFormPath } from '@/queries'
import { JumpType, SalesEditType } from '@/routeCodes'
import { usePage } from '@/shell/page'
import type { DocumentRules, TradeDocument } from './formKind'
import { reviewReply } from './reviewReply'
import { demandFigures } from './rules/checks'
import { isDraft, scenesOf, type FormMode } from './rules/modes'
import { confirmDay } from './confirmDay'
import { useForcedChange } from './useForcedChange'

/** What a document loses when it goes on as a new one. */
const asNew = {
  id: undefined,
  version: undefined,
  orderNo: undefined,
  salesOrderStatus: undefined,
  purchaseOrderStatus: undefined,
}

/** Opens, saves and leaves a document: a new one, one made from an order, a draft, or one that is posted already. */
export function useDocument<Document extends TradeDocument>(kind: DocumentRules<Document>) {
  const page = usePage<DocumentFormPath>()
  const { id, title, editType, jumpType } = page.query
  if (title) page.setTitle(title)

  const loadSource = id ? kind.source?.loaderOf(page.query) : undefined
  const source = loadSource && kind.source

  /** By the record as it is now: a colleague may have posted the draft, or deleted it. */
  const mode = computed<FormMode>(() => {
    if (form.isNew) return 'new'
    if (isDraft(doc)) return 'draft'
    return editType === SalesEditType.supplement ? 'supplement' : 'posted'
  })
  const { canSave, whyFixed, confirmForce } = useForcedChange(
    () => mode.value === 'posted',
    kind.changePermission,
    editType === SalesEditType.posted,
  )

  /** The user has agreed to a second customer or supplier of the same name. */
  let isNameConfirmed = false
  const save = (scenes: SaveScenes): ReturnType<typeof kind.save> =>
    kind.save({
      ...doc,
      ...(kind.confirmations.sameName && { confirmTheSameNameFlag: isNameConfirmed }),
      scenes,
    })

  /** Before any save that counts at once. */
  const confirmContent = async (confirm: Confirm) =>
    (await confirmForce(confirm)) && (!kind.confirmLines || kind.confirmLines(doc, confirm))

  /** Before a save by a button: is it meant, and on which day does it count? A return has its order's day at first. */
  const confirmSave = async (confirmation: Confirmation | undefined, confirm: Confirm) =>
    (await confirmContent(confirm)) &&
    (!confirmation || Boolean(await confirm(confirmation))) &&
    ((mode.value !== 'draft' && !source) || confirmDay(doc, 'orderDate', confirm))

  const checkFigures = demandFigures(kind.figuresOf)

  const form = useForm<Document, DocumentReply | null, Partial<Document> | null>({
    create: () => kind.create(page.query),
    load: id ? () => (loadSource ?? kind.load)(id) : undefined,
    open: record => ({ ...record, ...(!source && kind.open?.(record as Document)), id }),
    derive(document) {
      kind.derive(document)
      Object.assign(document, kind.figuresOf(document))
    },
    renew: kind.renew,
    asNew: () => asNew as Partial<Document>,
    whyFixed,
    isUnsaved: source?.isUnsaved,
    checks: [checkFigures, ...kind.checks],
    beforeSave: (_, { confirm }) => confirmSave(kind.confirmations.save[mode.value], confirm),
    save: () => save(scenesOf[mode.value].post),
    isDoneIn: record => !isDraft(record),
    creates: !id || Boolean(source),
    async review(reply, { confirm }) {
      const verdict = await reviewReply(reply, confirm, kind.confirmations)
      isNameConfirmed ||= verdict === 'resend'
      return verdict
    },
    savedText: kind.words.saved,
    afterSave() {
      // The page below shows the document that somebody has deleted.
      if (id && !source && form.isNew) return page.backTo(kind.listRoute)
      const exit = source?.exit ?? (jumpType === JumpType.toList && kind.listRoute)
      return exit ? page.redirect(exit) : page.back()
    },
    async confirmLeave(data, { confirm }): Promise<boolean> {
      const confirmation = kind.confirmations.leave(mode.value, data)
      const isKept = confirmation ? await confirm(confirmation) : false
      if (isKept)
        await form.submitWith({
          deed: 'keep',
          checks: [checkFigures, ...(kind.leaveChecks ?? [])],
          beforeSave: (_, { confirm }) => mode.value !== 'posted' || confirmContent(confirm),
          save: () => save(scenesOf[mode.value].keep),
          isDoneIn: undefined,
        })
      // A second press of the back key takes the dialog away, not what was typed.
      return isKept === false
    },
  })
  const doc: Document = form.data

  watch(
    () => doc.customerName ?? doc.supplierName,
    () => (isNameConfirmed = false),
  )

  return { form, mode, canSave, confirmSave }
}
