import { expect, it, vi } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import { DeleteScenes, DocumentStatus } from '@/api/erp/documents'
import { RequestFailure } from '@/api/http'
import { noticeText, onPage, settled } from '../../../../testing/page'
import { useSubmit } from '@/hooks/useSubmit'
import { showToast } from '@/shell/feedback'
import { actionsOf as settlementActions } from '../financial/actions'
import { collection, payment } from '../financial/kinds'
import { useSettlementForm } from '../financial/useSettlementForm'
import { contractPage } from '../stock/fetures/contractPage'
import type { Action, Run } from './actions'
import { purchaseReturn } from './purchaseForms'
import { purchaseReturnPage, spotPurchasePage } from './purchasePages'
import { spotSale } from './salesForms'
import { futuresSalePage, salesReturnPage, spotSalePage } from './salesPages'
import { useDocumentForm } from './useDocumentForm'

const confirm = vi.hoisted(() => vi.fn<() => Promise<boolean>>())
vi.mock('@/hooks/useConfirm', () => ({ useConfirm: () => confirm }))

const document = (status: DocumentStatus) =>
  ({
    id: '9',
    version: 1,
    salesOrderStatus: status,
    purchaseOrderStatus: status,
    settlementStatus: status,
  }) as never

const pages: [string, (document: never) => Action[]][] = [
  ['spot sale', spotSalePage.actionsOf],
  ['futures sale', futuresSalePage.actionsOf],
  ['sales return', salesReturnPage.actionsOf],
  ['spot purchase', spotPurchasePage.actionsOf],
  ['futures purchase', contractPage.actionsOf],
  ['purchase return', purchaseReturnPage.actionsOf],
  ['payment', saved => settlementActions(payment, saved)],
  ['collection', saved => settlementActions(collection, saved)],
]

it.each(pages)(
  'no action on a %s takes a refusal for a success, or copies again unasked',
  async (_, actionsOf) => {
    const leave = vi.fn()
    const page = {
      back: leave,
      backAfter: leave,
      redirect: leave,
      isShown: () => false,
      pathsBelow: () => [],
    }
    const [submitter] = onPage(useSubmit)
    const gateway = vi.fn<Parameters<typeof setTransport>[0]>()
    setTransport(gateway)
    const tap = (run: Run) => (void run({ ...submitter, page: page as never }), settled())
    const asked: string[] = []

    for (const { name, run } of [DocumentStatus.draft, DocumentStatus.posted].flatMap(status =>
      actionsOf(document(status)),
    )) {
      gateway.mockReset().mockResolvedValue({ code: 500, message: '服务繁忙', result: null })
      leave.mockReset()
      showToast('')
      await tap(run)
      if (!gateway.mock.calls.length) continue
      asked.push(name)
      const { record } = gateway.mock.calls[0]![0]
      const { scenes } = (record ?? {}) as { scenes?: DeleteScenes }
      if (scenes) expect(scenes).toBe(name === '删除' ? DeleteScenes.draft : DeleteScenes.posted)
      // A colleague may have changed it since.
      if (name !== '复制单据') expect(JSON.stringify(record)).toContain('"version":1')
      expect([name, noticeText(), leave.mock.calls]).toEqual([name, '服务繁忙', []])
      if (name !== '复制单据') continue
      gateway.mockRejectedValue(new RequestFailure(0, '网络连接不可用'))
      confirm.mockResolvedValue(false)
      await tap(run)
      await tap(run)
      expect(gateway).toHaveBeenCalledTimes(2)
    }
    expect(asked).toContain('强制删除')
  },
)

interface Sent {
  form: { state: string; submitWith: (steps: { checks: []; beforeSave: undefined }) => Promise<void> }
}

it.each<[string, () => Sent, Record<string, string>]>([
  ['a payment for a purchase', () => useSettlementForm(payment), { invoiceId: '9', customerType: '2' }],
  [
    'a return of a purchase',
    () => ({ form: useDocumentForm(purchaseReturn) }),
    { id: '9', pageType: 'invoice' },
  ],
])('%s is a new record: without an answer it is not sent again unasked', async (_, useIt, query) => {
  let saves = 0
  setTransport(async ({ path }) => {
    if (!/save|operate/.test(path)) return acceptedWith({ id: '9' })
    saves++
    throw new RequestFailure(0, '网络连接不可用')
  })
  const [{ form }] = onPage(useIt, query)
  await settled()
  confirm.mockResolvedValue(false)
  const tapSave = () => form.submitWith({ checks: [], beforeSave: undefined })
  await tapSave()
  await tapSave()
  expect([form.state, saves]).toEqual(['ready', 1])
})

it('whoever agrees to a second customer of one name is asked again for the next name', async () => {
  const agreed: unknown[] = []
  setTransport(async ({ record }) => {
    const { confirmTheSameNameFlag: isAgreed } = record as { confirmTheSameNameFlag: boolean }
    agreed.push(isAgreed)
    return acceptedWith({ repeatFlag: !isAgreed, hasError: isAgreed, message: '库存不足' })
  })
  const [form] = onPage(() => useDocumentForm(spotSale))
  await settled()
  confirm.mockResolvedValue(true)
  for (const name of ['陈记', '老灶台']) {
    form.data.customerName = name
    await settled()
    await form.submitWith({ checks: [], beforeSave: undefined })
  }
  expect(agreed).toEqual([false, true, false, true])
})
