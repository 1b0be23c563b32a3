import { computed } from 'vue'
import { isSameId, type ApiEnvelope } from '@/api/envelope'
import * as bills from '@/api/erp/bills'
import * as customers from '@/api/erp/customer'
import { SettlementStatus, type SettledOrder } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import * as suppliers from '@/api/erp/supplier'
import { useForm, type Form } from '@/hooks/useForm'
import type { Submitter } from '@/hooks/useSubmit'
import { useFieldCheck } from '@/hooks/useFieldCheck'
import { hasMenu } from '@/mixins/commonMixins'
import type { SettlementFormPath } from '@/queries'
import { JumpType, MemberTab } from '@/routeCodes'
import { showFault } from '@/hooks/showFault'
import { showToast } from '@/shell/feedback'
import { hideKeyboard } from '@/shell/keyboard'
import { usePage } from '@/shell/page'
import { accepted } from '@/utils/refusals'
import { findFault } from '@/utils/checks'
import { copyOf } from '@/utils/merge'
import { isEqual, isGreater, isLess, sum } from '@/utils/decimal'
import { formatMoney } from '@/utils/numbers'
import { chooseBills, chooseMember, chooseSplit } from '../choosers'
import { confirmChange, confirmDraft, confirmKeep } from '../documents/confirmations'
import { createDocumentInfo } from '../documents/newDocument'
import { confirmDay } from '../documents/confirmDay'
import { collection, LEAVE_MS, payment, type SettlementKind } from './kinds'
import { fromSaved, type Start } from './prefills'
import {
  addBills,
  checksOf,
  describeSplit,
  isAboveDebt,
  isRefund,
  isSameMoney,
  settle,
  startOver,
  toRequest,
  warnOfExcess,
  warnOfRest,
  withSplit,
  type SettlementDraft,
} from './rules'

const isPosted = ({ settlementStatus }: Partial<SettlementDraft>) =>
  Number(settlementStatus) === SettlementStatus.posted

function createSettlement(): SettlementDraft {
  const { orderDate, orderBusinessUserId, orderBusinessUserName } = createDocumentInfo()
  return {
    ...startOver(true),
    typed: 'lines',
    settlementStatus: null,
    settlementDate: orderDate,
    partnerId: null,
    partnerName: '',
    isCustomer: true,
    businessUserId: orderBusinessUserId,
    businessUserName: orderBusinessUserName ?? '',
    attachmentDtos: [],
    memo: null,
  }
}

/** A collection or a payment: blank, for a document, for a counterparty, or a saved one. */
export function useSettlementForm(kind: SettlementKind) {
  const page = usePage<SettlementFormPath>()
  const { id, invoiceId, customerId, customerType = MemberTab.both, jumpType = JumpType.back } = page.query
  const { api, word } = kind
  if (id) page.setTitle(`修改${word}单`)

  const sourceId = id || invoiceId || customerId
  const prefill = id ? fromSaved(api) : invoiceId ? kind.fromDocument(page.query) : kind.fromPartner
  const checks = checksOf(kind)
  /** What an advance starts with. */
  let proposal: Figure | undefined
  /** The record as the gateway has it. */
  let saved: Partial<SettlementDraft> = {}
  /** Once it is posted, the register's debts hold it already. */
  const isCounted = () => isPosted(saved) && !form.isNew

  /** What is owed before this settlement; unknown when the register doesn't tell. */
  async function loadOwed({ isCustomer, partnerId }: SettlementDraft) {
    const { load } = isCustomer ? customers : suppliers
    const request: Promise<ApiEnvelope<{ amount?: number | null }>> = load(String(partnerId))
    const amount = (await accepted(request, { isSilent: true }))?.result.amount
    if (amount === undefined || amount === null) return
    const isOwn = isCounted() && saved.isCustomer === isCustomer && isSameId(saved.partnerId, partnerId)
    return sum([isRefund(word, isCustomer) ? -amount : amount, isOwn ? saved.totalAmount : 0])
  }

  /** What is due on the chosen documents by now. One that can't be read keeps what it had. */
  const renewLine = async (line: SettledOrder): Promise<SettledOrder> => {
    const side = line.isSales
      ? ({ customerType: MemberTab.customers, isSales: '1' } as const)
      : ({ customerType: MemberTab.suppliers, isSales: '0' } as const)
    const answer = await accepted(kind.fromDocument(side)(String(line.orderId)), { isSilent: true })
    return { ...line, originAmount: answer?.result?.settledOrders?.[0]?.originAmount ?? line.originAmount }
  }

  /** Whether nothing was settled with this counterparty before. Not so when the gateway doesn't tell. */
  async function isFirst({ id, partnerId }: SettlementDraft) {
    const query = { partnerIds: [partnerId!], settlementStatuses: [SettlementStatus.posted] }
    const answer = await accepted(api.list({ ...query, pageNum: 1, pageSize: 2 }), { isSilent: true })
    return answer?.result.settlementPage.list.every(other => isSameId(other.id, id))
  }

  /** Why more changes hands for the documents on the form than is `owed`. `lines`: as they are by now. */
  async function explainExcess(data: SettlementDraft, lines: SettledOrder[], owed: Figure) {
    const { settledOrders, isCustomer, partnerId } = data
    const paid = lines.find((line, index) => isLess(line.originAmount, settledOrders[index]!.originAmount))
    // A posted settlement has paid them itself.
    if (paid && !isPosted(data)) return `单据${paid.orderNo}只剩￥${formatMoney(paid.originAmount)}未结算`
    const isAdvance = !lines.length && isFirst(data)
    // Open documents the other way round, such as returns beside sales, lower what is owed.
    const { billKinds } = kind === collection ? payment : collection
    const found = await Promise.all(
      billKinds[isCustomer ? 'customer' : 'supplier'].map(([orderCategory, orderType]) => {
        const query = { orderCategory, orderType, ownerId: [partnerId!], isEnd: 1, pageNum: 1, pageSize: 1 }
        return accepted(bills.list(query), { isSilent: true })
      }),
    )
    const [open] = found.flatMap(answer => answer?.result.list ?? [])
    // The total may go beyond the documents, as when a colleague has collected before the form was opened.
    const left = sum(lines.map(line => line.originAmount))
    const isBeyond = lines.length > 0 && !isPosted(data) && warnOfRest(kind, data)
    const reasons = isBeyond ? [`所选单据只剩￥${formatMoney(left)}未结算`] : []
    if (open) reasons.push(`对方还有未结算的${open.orderCategoryDesc}${open.orderNo}`)
    else if (await isAdvance) reasons.push(`未选择结算单据，将记为预${word}`)
    else if (!isBeyond || isAboveDebt(left, owed)) reasons.push(`对方可能已有不按单据结算的${word}`)
    return reasons.join('，')
  }

  async function confirmExcess(data: SettlementDraft, { confirm, wait }: Submitter) {
    // What is posted already was agreed to then.
    if (isCounted() && isSameMoney(data, saved)) return true
    const owed = await wait(() => loadOwed(data))
    if (owed && warnOfExcess(kind, data, owed)) {
      const lines = await wait(() => Promise.all(data.settledOrders.map(renewLine)))
      const reason = data.isOrderRel ? await wait(() => explainExcess(data, lines, owed)) : ''
      const isMeant = await confirm(warnOfExcess(kind, data, owed, reason)!)
      // Who wants to check first sees what is due by now.
      if (!isMeant && !isPosted(data)) change({ settledOrders: lines })
      return isMeant
    }
    const rest = warnOfRest(kind, data)
    return !rest || confirm(rest)
  }

  /** The form's own status stays as it was until the gateway has accepted. What is posted is never a draft again. */
  const saveAs = (settlementStatus: SettlementStatus) => ({
    save: (data: SettlementDraft) =>
      api.save({
        ...toRequest(data),
        settlementStatus: isPosted(data) ? SettlementStatus.posted : settlementStatus,
      }),
  })

  /** A colleague has posted the draft meanwhile: nobody has agreed yet to change that. */
  const confirmForce = async (data: SettlementDraft, { confirm }: Submitter) =>
    !isPosted(data) || Number(data.statusAtFirst) !== SettlementStatus.draft || confirm(confirmChange)

  const form: Form<SettlementDraft, null> = useForm<SettlementDraft, null, Partial<Start> | null>({
    create: createSettlement,
    load: sourceId ? () => prefill(sourceId) : undefined,
    open({ proposedAmount, ...fields }) {
      proposal = proposedAmount
      if (!id) return fields
      saved = { ...fields }
      // A saved record goes back whole; a new one carries no proposal.
      return { ...fields, proposedAmount, statusAtFirst: data.statusAtFirst ?? fields.settlementStatus }
    },
    // While a figure is being typed, no other one changes.
    derive(data, isTyping) {
      if (!isTyping) settle(data, saved)
    },
    async renew({ settledOrders }, ...versions) {
      const own = versions.flatMap(settlement =>
        settlement.settledOrders.map(({ orderId }) => String(orderId)),
      )
      const renew = (line: SettledOrder) => (own.includes(String(line.orderId)) ? line : renewLine(line))
      return { settledOrders: await Promise.all(settledOrders.map(renew)) }
    },
    asNew(data) {
      // Nothing was typed in the deleted one: it stands as it was.
      if (!data.typed) saved = copyOf(data)
      return { id: undefined, version: undefined, settlementNo: undefined, settlementStatus: null }
    },
    isUnsaved: Boolean(sourceId),
    checks,
    beforeSave: async (data, submitter) =>
      (await confirmForce(data, submitter)) &&
      (await confirmExcess(data, submitter)) &&
      (Number(data.settlementStatus) !== SettlementStatus.draft ||
        confirmDay(data, 'settlementDate', submitter.confirm)),
    ...saveAs(SettlementStatus.posted),
    isDoneIn: isPosted,
    creates: !id,
    savedText: id ? '修改成功' : '提交成功',
    async afterSave() {
      await new Promise(resolve => setTimeout(resolve, LEAVE_MS))
      // The page below is that of a record which is gone.
      if (id && form.isNew) return page.backTo(kind.exits[JumpType.toList]!)
      const exit = kind.exits[jumpType]
      // The accountant comes to a sale from its collection, and may have no list of sales.
      return exit && exit !== page.pathsBelow()[0] && hasMenu(exit) ? page.redirect(exit) : page.back()
    },
    async confirmLeave(data, { confirm }) {
      if (isPosted(data) && Number(data.statusAtFirst) !== SettlementStatus.draft) return true
      const isKept = await confirm(
        isPosted(data) ? confirmKeep.asChange : { ...confirmDraft, subTitle: '是否保存为草稿？' },
      )
      if (!isKept) return isKept === false
      // A draft is saved whatever it lacks, but the user reads what that is.
      const fault = findFault(checks, data)
      if (fault) showToast(fault)
      await form.submitWith({
        deed: 'keep',
        checks: data => (isPosted(data) ? checks : []),
        beforeSave: confirmForce,
        ...saveAs(SettlementStatus.draft),
        isDoneIn: undefined,
      })
      return false
    },
  })
  const { data } = form
  const change = (fields: Partial<SettlementDraft>) => void Object.assign(data, fields)

  /** An advance starts with what is owed: as the counterparty's row says, else as the register does. */
  async function startAnew(isOrderRel: boolean) {
    change(startOver(isOrderRel, proposal))
    if (isOrderRel || proposal || !data.partnerId) return
    const owed = await form.wait(() => loadOwed(data))
    if (isGreater(owed, 0)) change(startOver(false, Number(owed)))
  }

  async function choosePartner() {
    const row = await chooseMember(
      data.partnerId,
      customerType,
      kind.keepsPartnerTab ? data.isCustomer : undefined,
    )
    if (!row) return
    proposal = (row as { [field in typeof kind.proposalField]?: Figure })[kind.proposalField]
    change(
      'customerId' in row
        ? { isCustomer: true, partnerId: row.customerId, partnerName: row.customerName }
        : { isCustomer: false, partnerId: row.id, partnerName: row.supplierName },
    )
    await startAnew(data.isOrderRel)
  }

  const leaveAmount = () => settle(data, saved)

  function setLines(settledOrders: SettledOrder[]) {
    // On some phones a tap elsewhere does not leave the field.
    leaveAmount()
    change({ settledOrders, typed: 'lines' })
    leaveAmount()
  }

  async function chooseDocuments() {
    if (!data.partnerId) return showFault(kind.noPartner)
    const held = data.settledOrders.map(({ orderId }) => orderId)
    const bills = await chooseBills(
      kind.billKinds[data.isCustomer ? 'customer' : 'supplier'],
      data.partnerId,
      held,
    )
    if (bills?.length) setLines(addBills(data.settledOrders, bills, isCounted() ? saved.settledOrders : []))
  }

  const checkFields = useFieldCheck()

  async function chooseAccounts() {
    // An amount counts when its field is left, and on some phones a tap elsewhere does not leave it.
    hideKeyboard()
    const fault = checkFields() ?? (isEqual(data.totalAmount, 0) && `暂无${word}`)
    if (fault) return showFault(fault)
    const split = await chooseSplit(data, kind.splitType)
    if (!split) return
    change(withSplit(split))
  }

  return {
    form,
    change,
    leaveAmount,
    setLines,
    choosePartner,
    chooseDocuments,
    chooseAccounts,
    switchMode: startAnew,
    splitText: computed(() => describeSplit(data)),
  }
}
