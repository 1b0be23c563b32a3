import { ref, watch } from 'vue'
import { DocumentStatus, type SaveScenes } from '@/api/erp/documents'
import type { DocumentReply } from '@/api/erp/shared'
import type { Confirm, Confirmation } from '@/hooks/useConfirm'
import { useForm } from '@/hooks/useForm'
import type { DocumentFormPath } from '@/queries'
import { JumpType } from '@/routeCodes'
import { usePage } from '@/shell/page'
import type { DocumentRules, TradeDocument } from './formKind'
import { fingerprint } from './rules/changes'
import { demandFigures } from './rules/checks'
import { scenesOf, statusOf, type FormMode } from './rules/modes'
import { reviewReply } from './reviewReply'
import { settleDay } from './settleDay'

/** Opens, saves and leaves a document: a new one, one made from an order, a draft, or one that is posted already. */
export function useDocument<Document extends TradeDocument>(kind: DocumentRules<Document>) {
  const page = usePage<DocumentFormPath>()
  const { id, title, editType, jumpType } = page.query
  if (title) page.setTitle(title)

  const loadSource = id ? kind.source?.loaderOf(page.query) : undefined
  const source = loadSource && kind.source
  const ownId = source ? undefined : id
  const mode = ref<FormMode>((ownId && editType && kind.modes[editType]) || 'new')

  const isDraft = (record: Document) => statusOf(record) === DocumentStatus.draft

  function open(record: Document) {
    if (isDraft(record)) mode.value = 'draft'
    // A colleague has posted it meanwhile.
    else if (mode.value === 'draft') mode.value = 'posted'
    return { ...record, ...kind.open?.(record) }
  }

  /** The user has agreed to a second customer or supplier of the same name. */
  let isNameConfirmed = false
  const save = (scenes: SaveScenes): ReturnType<typeof kind.save> =>
    kind.save({
      ...doc,
      ...kind.figuresOf(doc),
      ...(kind.confirmations.sameName && { confirmTheSameNameFlag: isNameConfirmed }),
      scenes,
    })

  /** Before a save by a button: is it meant, and on which day does it count? */
  const confirmSave = async (confirmation: Confirmation | undefined, confirm: Confirm) =>
    (!confirmation || Boolean(await confirm(confirmation))) &&
    (mode.value !== 'draft' || settleDay(doc, 'orderDate', confirm))

  const checkFigures = demandFigures(kind.figuresOf)

  const form = useForm<Document, DocumentReply | null, Partial<Document> | null>({
    create: () => kind.create(page.query),
    load: id ? () => (loadSource ?? kind.load)(id) : undefined,
    open: record => ({ ...(source ? record : open(record as Document)), id }),
    isUnsaved: source?.isUnsaved,
    fingerprint,
    checks: [...kind.checks, checkFigures],
    beforeSave: (_, { confirm }) => confirmSave(kind.confirmations.save[mode.value], confirm),
    save: () => save(scenesOf[mode.value].post),
    isDoneIn: record => !isDraft(record),
    creates: !ownId,
    async review(reply, { confirm }) {
      const verdict = await reviewReply(reply, confirm, kind.confirmations)
      isNameConfirmed ||= verdict === 'resend'
      return verdict
    },
    savedText: kind.words.saved,
    afterSave() {
      const exit = source?.exit ?? (jumpType === JumpType.toList && kind.listRoute)
      return exit ? page.redirect(exit) : page.back()
    },
    async confirmLeave(data, { confirm }): Promise<boolean> {
      const confirmation = kind.confirmations.leave(mode.value, data)
      const isKept = confirmation ? await confirm(confirmation) : false
      if (isKept)
        await form.submitWith({
          checks: [...(kind.leaveChecks ?? []), checkFigures],
          beforeSave: undefined,
          save: () => save(scenesOf[mode.value].keep),
          isDoneIn: undefined,
        })
      // A second press of the back key takes the dialog away, not what was typed.
      return isKept === false
    },
  })
  const doc: Document = form.data

  watch(
    () => kind.figuresOf(doc),
    figures => Object.assign(doc, figures),
  )
  watch(
    () => doc.customerName ?? doc.supplierName,
    () => (isNameConfirmed = false),
  )

  return { form, mode, ownId, confirmSave }
}
