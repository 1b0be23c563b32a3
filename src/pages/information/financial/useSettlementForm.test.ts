/*
 * Runs the settlement form's hook on a page without its screen, against a scripted server, and
 * checks what it asks, keeps and sends. The server is a transport set by the test, which tells
 * requests apart by path or method; questions end in one shared `confirm` mock. A test usually
 * sets the transport, opens the page, waits for the form to load, changes it and submits. Since
 * the mock outlives each test, those that count its calls clear it first, and those that give it
 * another answer reset it at the end.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import { SettlementStatus, type SettledOrder } from '@/api/erp/settlement'
import { onPage, settled } from '../../../../testing/page'
import type { Confirmation } from '@/hooks/useConfirm'
import { collection, payment } from './kinds'
import { useSettlementForm } from './useSettlementForm'

/**
 * Says no unless a test decides otherwise, so a submit that asks goes no further. It is hoisted
 * because vi.mock is moved above the imports and needs it there.
 */
const confirm = vi.hoisted(() => vi.fn(async () => false))
vi.mock('@/hooks/useConfirm', () => ({ useConfirm: () => confirm }))

/**
 * A posted settlement without documents, used both as the server's record and as what the user
 * enters. Total and accounts are missing, so each test adds its own.
 */
const advance = {
  id: '9',
  version: 1,
  settlementStatus: SettlementStatus.posted,
  settlementDate: '2026-03-01',
  isOrderRel: false,
  isCustomer: true,
  partnerId: '7',
  partnerName: '陈记',
  businessUserId: '2',
}

// The fourth column is the partner's balance on the server, below zero when he has paid ahead, and
// it already counts the saved 5000. So with 0 owed, saving 5000 again is fine and 5001 asks. For
// partner 8 the old 5000 does not count, and at -2000 the unchanged total is not asked about
// twice. A payment may give back up to the 800 paid ahead.
it.each([
  ['a customer pays his debt', collection, '', 5000, 5000, false],
  ['a customer pays too much', collection, '', 5000, 5001, true],
  ['his payment, which the debt has counted, is saved again', collection, '9', 0, 5000, false],
  ['his payment, which was too much and is agreed to, is saved again', collection, '9', -2000, 5000, false],
  ['his payment is raised above what he owed', collection, '9', 0, 5001, true],
  ['his payment is put down to another, who owes nothing', collection, '9', 0, 5000, true, '8'],
  ['a customer gets back what he has paid ahead', payment, '', -800, 800, false],
  ['a customer gets back more than that', payment, '', -800, 801, true],
  ['a customer who owes gets money back', payment, '', 800, 1, true],
])('%s', async (_, kind, id, owed, totalAmount, isAsked, partnerId = '7') => {
  confirm.mockClear()
  setTransport(async ({ method, path }) => {
    if (/getCustomerDetails/.test(path)) return acceptedWith({ amount: owed })
    const saved = { ...advance, totalAmount: 5000, loadedOrders: [], accountVos: [] }
    // Saves are refused, as the test is only about the question that comes before them.
    return method === 'GET' ? acceptedWith(saved) : { code: 500, message: '', result: null }
  })
  const [{ form, change }] = onPage(() => useSettlementForm(kind), id ? { id } : {})
  await form.load()
  change({ ...advance, partnerId, totalAmount, accountDtos: [{ accountId: '1', amount: totalAmount }] })
  void form.submit()
  await settled()
  expect(confirm).toHaveBeenCalledTimes(Number(isAsked))
})

// `due` is what the form took over when the sale was chosen, `open` what the server says at
// submit. 5000 against 1000 means that somebody has collected since; 1000 against 1000 was known
// all along and is worded differently. The balance is 1000 in each row, so where more than that is
// open on the sale, the text points to an advance.
it.each([
  ['a colleague has collected', 1000, [], '单据XS3只剩￥1,000.00未结算，'],
  [
    'goods went back',
    5000,
    [{ orderCategoryDesc: '销售退货单', orderNo: 'XT4' }],
    '还有未结算的销售退货单XT4，',
  ],
  ['neither is so', 5000, [], '可能已有不按单据结算的收款，'],
  ['a colleague had collected before', 1000, [], '。所选单据只剩￥1,000.00未结算，请', 1000],
  ['there was an advance, too', 3000, [], '只剩￥3,000.00未结算，对方可能已有不按单据结算的收款，', 3000],
])('who collects too much for a sale reads why, when %s', async (_, open, returned, reason, due = 5000) => {
  confirm.mockClear()
  setTransport(async ({ path }) => {
    if (/getCustomerDetails/.test(path)) return acceptedWith({ amount: 1000 })
    return acceptedWith(/querySettle/.test(path) ? { list: returned } : { id: '3', amountToBeSettled: open })
  })
  const [{ form, change }] = onPage(() => useSettlementForm(collection))
  await form.load()
  const sale = {
    isSales: true,
    orderId: '3',
    orderNo: 'XS3',
    originAmount: due,
    settledAmount: due,
  } as SettledOrder
  change({ ...advance, settlementStatus: null, isOrderRel: true, settledOrders: [sale] })
  // After the sale, so that 5000 counts as typed by the user and is not taken from the line. The
  // account comes last and matches this total.
  change({ totalAmount: 5000, typed: 'total' })
  change({ accountDtos: [{ accountId: '1', amount: 5000 }] })
  await form.submit()
  expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ desc: expect.stringContaining(reason) }))
  // The line must show the fresh amount as well, not only the question.
  expect(form.data.settledOrders[0]!.originAmount).toBe(open)
})

// The form carries id 9 from `advance`, so a list with only 9 holds nothing but itself and this is
// the first collection. With 8 there is another one. If the list cannot be loaded, the text must
// not claim that it is the first.
it.each([
  ['the first', ['9'], '。未选择结算单据，将记为预收款，'],
  ['a later', ['9', '8'], '。对方可能已有不按单据结算的收款，'],
  ['perhaps a later', undefined, '。对方可能已有不按单据结算的收款，'],
])('%s collection says why it is too much when no document is chosen', async (_, posted, reason) => {
  confirm.mockClear()
  setTransport(async ({ path }) => {
    if (/getCustomerDetails/.test(path)) return acceptedWith({ amount: 0 })
    if (!/queryFmInfundList/.test(path)) return acceptedWith(null)
    return posted ? acceptedWith({ infundVos: { list: posted.map(id => ({ id })) } }) : gone
  })
  const [{ form, change }] = onPage(() => useSettlementForm(collection))
  await form.load()
  change({ ...advance, isOrderRel: true, totalAmount: 5000, typed: 'total' })
  change({ accountDtos: [{ accountId: '1', amount: 5000 }] })
  await form.submit()
  expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ desc: expect.stringContaining(reason) }))
})

it('a total counts also when a phone leaves its field only after the next tap', async () => {
  const [{ form, change, setLines }] = onPage(() => useSettlementForm(collection))
  await form.load()
  const sales = ['3', '4'].map(orderId => ({ orderId, originAmount: 1000 }) as SettledOrder)
  setLines(sales)
  // The total is typed, and a document is taken away with nothing in between to say that the field
  // was left. The 500 must stay and not give way to the 1000 of the remaining document.
  change({ totalAmount: 500, typed: 'total' })
  setLines(form.data.settledOrders.slice(0, 1))
  expect(form.data.totalAmount).toBe(500)
})

it('a payment that is changed names its old total nowhere', async () => {
  confirm.mockImplementation(async () => true)
  onTestFinished(() => void confirm.mockReset())
  const sent: object[] = []
  setTransport(async ({ method, record }) => {
    if (method === 'POST') sent.push(record!)
    // The old total comes from the server under two names. Searching the whole body for 5000 finds
    // it in whichever field it might be sent back.
    const total = { totalAmount: 5000, actualPaymentAmount: 5000 }
    return acceptedWith({ ...advance, ...total, loadedOrders: [], accountVos: [] })
  })
  const [{ form, change }] = onPage(() => useSettlementForm(payment), { id: '9' })
  await vi.waitFor(() => expect(form.state).toBe('ready'))
  change({ totalAmount: 4000, accountDtos: [{ accountId: '1', amount: 4000 }] })
  void form.submit()
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  expect(JSON.stringify(sent)).not.toContain('5000')
})

it('a draft keeps its money when a colleague has collected for its document', async () => {
  const money = { totalAmount: 5000, accountVos: [{ accountId: '1', accountName: '现金', amount: 5000 }] }
  // The draft was to pay 5000, but only 1000 is still open on its document. The line is cut to
  // 1000, while the total and the account keep 5000, so 4000 now lie beyond the document.
  const loadedOrders = [{ orderId: '3', originAmount: 1000, settledAmount: 5000 }]
  const saved = {
    ...advance,
    ...money,
    loadedOrders,
    isOrderRel: true,
    settlementStatus: SettlementStatus.draft,
  }
  setTransport(async () => acceptedWith(saved))
  const [{ form }] = onPage(() => useSettlementForm(collection), { id: '9' })
  await vi.waitFor(() => expect(form.state).toBe('ready'))
  await settled()
  const { totalAmount, accountDtos, settledOrders } = form.data
  expect([totalAmount, accountDtos.length, settledOrders[0]!.settledAmount]).toEqual([5000, 1, 1000])
})

const draft: { status: SettlementStatus; version: number } = { status: SettlementStatus.draft, version: 1 }
const gone = { code: 500, message: '记录不存在或已被删除', result: null }

const posted = { status: SettlementStatus.posted, version: 2 }

// The last column is the key that the second save must carry. A record posted meanwhile is
// overwritten under its new version 2; one that is reversed or deleted can no longer be changed,
// so the form goes on as a new one without id and version.
it.each([
  ['has posted', posted, '强制修改', { id: '9', version: 2 }],
  ['has posted, when it is left and kept,', posted, '强制修改', { id: '9', version: 2 }],
  ['has reversed', { status: SettlementStatus.reversed, version: 2 }, '无法修改原记录', {}],
  ['has deleted', undefined, '无法修改原记录', {}],
])('a draft that a colleague %s meanwhile', async (how, now, question, key) => {
  const asked: string[] = []
  // push returns the new length, which is above 0, so this notes the title and says yes at once.
  confirm.mockImplementation((async ({ title }: Confirmation) => asked.push(title ?? '') > 0) as never)
  onTestFinished(() => void confirm.mockReset())
  let stored: typeof draft | undefined = draft
  const sent: object[] = []
  setTransport(async ({ method, path, record }) => {
    if (/getCustomerDetails/.test(path)) return acceptedWith({ amount: 5000 })
    if (method === 'POST') {
      sent.push(record!)
      // The colleague's change strikes with the first save: that one is refused, the record loaded
      // afterwards is already the changed one, and the second save is accepted.
      stored = now
      return sent.length > 1 ? acceptedWith(null) : gone
    }
    if (!stored) return gone
    const { status: settlementStatus, version } = stored
    const split = { totalAmount: 5000, accountVos: [{ accountId: '1', accountName: '现金', amount: 5000 }] }
    return acceptedWith({ ...advance, ...split, settlementStatus, version, loadedOrders: [] })
  })
  const [{ form }, page] = onPage(() => useSettlementForm(collection), { id: '9' })
  await vi.waitFor(() => expect(form.state).toBe('ready'))
  form.data.memo = '尾款'
  // The row with 'left' goes through the page's back hooks instead of the submit button, and must
  // end in the same second save.
  if (how.includes('left')) for (const hook of page.hooks.back) hook('backbutton')
  else void form.submit()
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  expect(asked).toContain(question)
  const { id, version, memo, financeInfundOrderStatus } = sent[1] as Record<string, unknown>
  // `key` is spread over the two undefined values, so an empty one demands that neither id nor
  // version is sent. The memo typed before the conflict has to survive in every case.
  expect({ id, version, memo }).toEqual({ id: undefined, version: undefined, ...key, memo: '尾款' })
  expect(financeInfundOrderStatus).toBe(SettlementStatus.posted)
})
