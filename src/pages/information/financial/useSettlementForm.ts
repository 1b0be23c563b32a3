import { computed, reactive } from 'vue'
import { isSameId, type ApiEnvelope } from '@/api/envelope'
import * as customers from '@/api/erp/customer'
import { SettlementStatus, type Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import * as suppliers from '@/api/erp/supplier'
import { useForm, type Form } from '@/hooks/useForm'
import type { Submitter } from '@/hooks/useSubmit'
import { useFieldCheck } from '@/hooks/useFieldCheck'
import type { SettlementFormPath } from '@/queries'
import { JumpType, MemberTab } from '@/routeCodes'
import { showFault } from '@/hooks/showFault'
import { showToast } from '@/shell/feedback'
import { hideKeyboard } from '@/shell/keyboard'
import { usePage } from '@/shell/page'
import { accepted } from '@/utils/refusals'
import { findFault } from '@/utils/checks'
import { isEqual, sum } from '@/utils/decimal'
import { chooseBills, chooseMember, chooseSplit } from '../choosers'
import { confirmDraft } from '../documents/confirmations'
import { createDocumentInfo } from '../documents/newDocument'
import { settleDay } from '../documents/settleDay'
import { LEAVE_MS, type SettlementKind } from './kinds'
import { fromSaved, type Start } from './prefills'
import { addBills, checksOf, describeSplit, isRefund, startOver, warnOfExcess, withSplit } from './rules'

function createSettlement(): Settlement {
  const { orderDate, orderBusinessUserId, orderBusinessUserName } = createDocumentInfo()
  return {
    ...startOver(true),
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
  const accountNames = reactive<Record<string, string>>({})
  /** What an advance starts with. */
  let proposal: Figure | undefined
  /** As it was posted: the register's debts hold that already. */
  let counted: Partial<Settlement> = {}

  /** What is owed before this settlement; unknown when the register doesn't tell. */
  async function loadOwed({ isCustomer, partnerId }: Settlement) {
    const { load } = isCustomer ? customers : suppliers
    const request: Promise<ApiEnvelope<{ amount?: number | null }>> = load(String(partnerId))
    const amount = (await accepted(request, { isSilent: true }))?.result.amount
    if (amount === undefined || amount === null) return
    const isOwn = counted.isCustomer === isCustomer && isSameId(counted.partnerId, partnerId)
    return sum([isRefund(word, isCustomer) ? -amount : amount, isOwn ? counted.totalAmount : 0])
  }

  async function confirmExcess(data: Settlement, { confirm, wait }: Submitter) {
    const owed = await wait(() => loadOwed(data))
    const confirmation = owed && warnOfExcess(kind, data, owed)
    return !confirmation || confirm(confirmation)
  }

  function nameAccounts(accounts: { id: string | number; accountName: string }[]) {
    for (const account of accounts) accountNames[account.id] = account.accountName
  }

  /** The form's own status stays as it was until the gateway has accepted. */
  const saveAs = (settlementStatus: SettlementStatus) => ({
    save: (data: Settlement) => api.save({ ...data, settlementStatus }),
    isDoneIn: (record: Settlement) => Number(record.settlementStatus) === settlementStatus,
  })

  const form: Form<Settlement, null> = useForm<Settlement, null, Partial<Start> | null>({
    create: createSettlement,
    load: sourceId ? () => prefill(sourceId) : undefined,
    open({ proposedAmount, accountVos = [], ...fields }) {
      if (Number(fields.settlementStatus) === SettlementStatus.posted) counted = { ...fields }
      proposal = proposedAmount
      nameAccounts(accountVos.map(account => ({ ...account, id: account.accountId })))
      // A saved record goes back whole; a new one carries no proposal.
      return id ? { ...fields, proposedAmount } : fields
    },
    isUnsaved: Boolean(sourceId),
    checks,
    beforeSave: async (data, submitter) =>
      (await confirmExcess(data, submitter)) &&
      (Number(data.settlementStatus) !== SettlementStatus.draft ||
        settleDay(data, 'settlementDate', submitter.confirm)),
    ...saveAs(SettlementStatus.posted),
    creates: !id,
    savedText: id ? '修改成功' : '提交成功',
    async afterSave() {
      await new Promise(resolve => setTimeout(resolve, LEAVE_MS))
      const exit = kind.exits[jumpType]
      return exit && exit !== page.pathsBelow()[0] ? page.redirect(exit) : page.back()
    },
    async confirmLeave(data, { confirm }) {
      if (Number(data.settlementStatus) === SettlementStatus.posted) return true
      const isKept = await confirm({ ...confirmDraft, subTitle: '是否保存为草稿？' })
      if (!isKept) return isKept === false
      // A draft is saved whatever it lacks, but the user reads what that is.
      const fault = findFault(checks, data)
      if (fault) showToast(fault)
      await form.submitWith({ checks: [], beforeSave: undefined, ...saveAs(SettlementStatus.draft) })
      return false
    },
  })
  const { data } = form
  const change = (fields: Partial<Settlement>) => void Object.assign(data, fields)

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
    change(startOver(data.isOrderRel, proposal))
  }

  async function chooseDocuments() {
    if (!data.partnerId) return showFault(kind.noPartner)
    const held = data.settledOrders.map(({ orderId }) => orderId)
    const bills = await chooseBills(
      kind.billKinds[data.isCustomer ? 'customer' : 'supplier'],
      data.partnerId,
      held,
    )
    if (bills?.length) change(addBills(data.settledOrders, bills))
  }

  const checkFields = useFieldCheck()

  async function chooseAccounts() {
    // An amount counts when its field is left, and on some phones a tap elsewhere does not leave it.
    hideKeyboard()
    const fault = checkFields() ?? (isEqual(data.totalAmount, 0) && `暂无${word}`)
    if (fault) return showFault(fault)
    const split = await chooseSplit(data, kind.splitType)
    if (!split) return
    nameAccounts(split.list)
    change(withSplit(split))
  }

  return {
    form,
    change,
    choosePartner,
    chooseDocuments,
    chooseAccounts,
    switchMode: (isOrderRel: boolean) => change(startOver(isOrderRel, proposal)),
    splitText: computed(() => describeSplit(data, accountNames)),
  }
}
