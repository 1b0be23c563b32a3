/**
 * Two people, one customer with three debts and his collection (or a supplier and his payment), on the real screen with
 * the sandbox behind it: whatever is typed in whatever order, what is booked is what was seen, and no money goes past its
 * documents unasked. `STORIES=5000` plays more of them.
 */
import fc from 'fast-check'
import { expect, it, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import * as customers from '@/api/erp/customer'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as salesOrder from '@/api/erp/salesOrder'
import { SettlementStatus } from '@/api/erp/settlement'
import * as suppliers from '@/api/erp/supplier'
import { changedMeanwhile, goneMeanwhile, resendAnyway } from '@/hooks/formTexts'
import { endApp, phone } from '../../../../testing/storyPhone'
import { noticeText, onPage, settled } from '../../../../testing/page'
import type { Confirmation } from '@/hooks/useConfirm'
import { closePage, type PageWindow } from '@/shell/navigation'
import { PAGE } from '@/shell/page'
import { useMenu } from '@/store/modules/menu'
import { storiesOf } from '../../../../testing/stories'
import { openAmountOf } from '../../../../sandbox/erp/money'
import { saved, shareCompany } from '../../../../sandbox/erp/testing'
import { done } from '../../../../sandbox/testing'
import * as kinds from './kinds'
import SettlementForm from './SettlementForm.vue'
import type { useSettlementForm } from './useSettlementForm'

type Any = any

/** The form on the phone, and what is tapped in a chooser. */
const screen = vi.hoisted(() => ({ form: undefined as unknown, chosen: undefined as unknown }))
vi.mock('@/hooks/useConfirm', () => import('../../../../testing/storyPhone'))
vi.mock('@/shell/drafts', () => import('../../../../testing/storyPhone'))
vi.mock('@/shell/navigation', async load => ({
  ...(await load<object>()),
  ...(await import('../../../../testing/storyPhone')),
}))
vi.mock('./kinds', async load => ({ ...(await load<object>()), LEAVE_MS: 0 }))
// The real hook runs, and its result is kept in `screen.form` on the way. That is how open() gets
// hold of the form that the mounted screen uses.
vi.mock('./useSettlementForm', async load => {
  const hook = await load<{ useSettlementForm: typeof useSettlementForm }>()
  return { useSettlementForm: (kind: never) => (screen.form = hook.useSettlementForm(kind)) }
})
// Both choosers give back what `screen.chosen` holds when they are called, so split() and choose()
// set it before they call the form.
vi.mock('../choosers', async load => {
  const choose = async () => screen.chosen
  return { ...(await load<object>()), chooseBills: choose, chooseSplit: choose }
})

/**
 * A deed named more than once is drawn more often: with the two lists below there are 22 entries,
 * so `type` comes up about 4 times in 22 and `remove` once.
 */
const mine = ['choose', 'choose', 'remove', 'type', 'type', 'type', 'type', 'visit', 'split', 'memo'] as const
const ends = ['post', 'post', 'leave', 'end', 'endTyping'] as const
const theirs = [
  'theyCollect',
  'theyReverse',
  'theyCut',
  'theyMemo',
  'theyLine',
  'theyPost',
  'theyDelete',
] as const
const step = fc.record({
  deed: fc.constantFrom(...mine, ...ends, ...theirs),
  /** Of the debts, and of the fields: the last one is the total. */
  place: fc.nat(3),
  figure: fc.constantFrom(
    '5',
    '15',
    '500',
    '1000',
    '1500',
    '2500',
    '4000',
    '6000',
    '15000',
    '',
    '0',
    '-500',
    '52,5',
  ),
  fate: fc.constantFrom('ok', 'ok', 'refused', 'lostBefore', 'lostAfter', 'endedBefore', 'endedAfter'),
  isRead: fc.boolean(),
  agrees: fc.boolean(),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never
/**
 * The fate of a step in which nothing goes wrong. Place 3 means the total in type(), and the first
 * debt wherever the place is taken modulo 3.
 */
const calm = { fate: 'ok', isRead: true, agrees: true, place: 3, figure: '' } as const

/** What went wrong once: a settlement that somebody deletes goes on as a new one. */
const known: Step[] = [
  { ...calm, deed: 'theyDelete' },
  { ...calm, deed: 'end' },
  { ...calm, deed: 'visit' },
]

/**
 * Multiples of 100, because play() makes each debt out of 100 and debt / 100: 2000 becomes 100
 * times 20.
 */
const DEBTS = [1000, 2000, 3000]
/** `older`: saved by a program that settles in another way. */
type Start = 'blank' | 'invoice' | 'draft' | 'posted' | 'older'

const visitCompany = shareCompany()

/**
 * Plays one story: books a partner with his debts, saves a settlement first unless the start is a
 * new one, opens the form, tells the steps one by one and checks the form after each. At the end
 * the user mends what is left and must get the form saved. The company's books are shared by all
 * stories, so each one sticks to its own partner and its own settlements.
 */
async function play(side: 'collection' | 'payment', start: Start, steps: Step[]) {
  // The form of an earlier story may still be there.
  Object.assign(phone, { run: phone.run + 1, draft: '' })
  const { us, gateway } = await visitCompany()
  const { books } = us
  const { api } = kinds[side]
  const isSales = side === 'collection'
  useMenu().permissionList = ['erp:infund:operateFmInfund', 'erp:payment:operateFmPayment'] as never

  // A partner of his own, who owes nothing from earlier stories.
  const name = `往来${phone.run}`
  const customer = { customerName: name, customerCategory: books.categories[0]!.id, address: [], isActive: 1 }
  await done<unknown>(
    isSales ? customers.save(customer as never) : suppliers.save({ supplierName: name, isActive: 1 }),
  )
  // The partner just saved is the last in the books, so nothing else may be saved between these
  // two steps.
  const partnerId = (isSales ? books.customers : books.suppliers).at(-1)!.id
  const tradeIds: string[] = []
  for (const debt of DEBTS) {
    // A sale draws on goods that were bought, so a purchase is made on both sides. Only for a
    // payment does it belong to this story's supplier and count as the debt.
    const purchase = { ...us.purchase(100, debt / 100), ...(!isSales && { supplierId: partnerId }) }
    const bought = await saved(purchaseOrder.save(purchase))
    const sale = { ...us.toCustomer(us.drawn(debt / 100, [[bought, 100]])), customerId: partnerId }
    tradeIds.push(isSales ? await saved(salesOrder.save(sale)) : bought)
  }
  // Read from the sandbox's books and not from the form, so that the form's own figures can be
  // measured against it.
  const openOf = (id: unknown) =>
    openAmountOf(
      books,
      books.trades.find(trade => trade.id === String(id))!,
    )
  const rowOf = (orderId: string) => ({ isSales: Number(isSales), orderId, originAmount: openOf(orderId) })

  /** As another program sends it. */
  const request = (total: number, paid: number[], more = {}): Any => ({
    settlementDate: '2025-06-18',
    partnerId,
    isCustomer: isSales,
    isOrderRel: true,
    settledOrders: paid.map((settledAmount, place) => ({ orderId: tradeIds[place], settledAmount })),
    totalAmount: total,
    accountDtos: [{ accountId: us.cash, amount: total }],
    businessUserId: '20010',
    settlementStatus: SettlementStatus.posted,
    ...more,
  })
  // Ids that are not this form's doing: all settlements from before the story, and later those
  // that theyCollect adds. It has to be filled before the starting record is saved, or that record
  // would not count as ours.
  const others = new Set(books.settlements.map(({ id }) => id))
  const ours = () => books.settlements.filter(({ id }) => !others.has(id))
  const isNew = start === 'blank' || start === 'invoice'
  if (!isNew) {
    const more = { memo: '旧', ...(start === 'draft' && { settlementStatus: SettlementStatus.draft }) }
    // The draft has money beyond its document, which nobody has agreed to yet.
    const paid = { draft: [1000], posted: [1000, 500], older: [15, 500] }[start]
    // All three total 1500. The draft pays 1000 and has 500 beyond its document; the posted one
    // pays 1000 and 500, with nothing beyond; the older one pays 15 and 500, so 985 lie beyond
    // although both documents are still partly unpaid.
    await done(api.save(request(1500, paid, more)))
  }
  // Stays undefined for a new settlement even after it is booked, so the next open() starts
  // another new one, and the deeds that change or delete a saved record do nothing.
  const id = isNew ? undefined : ours()[0]!.id

  let how: Omit<Step, 'deed'> = calm
  // True only while perform() runs. The fates in the fetch stub strike just then; setup,
  // colleagues and reopening go straight to the sandbox.
  let isMine = false
  let end = () => {}
  // What holds for one editing session: how many settlements there were when it began, whether the
  // user has agreed to go on after a doubtful save or a deleted record, and whether he has agreed
  // to money beyond the documents.
  let session = { settlements: 0, hasAgreed: false, isWarned: false }
  let memo = ''
  // The first check that failed inside the fetch stub, kept until tell() can throw it.
  let fault: unknown

  let form!: ReturnType<typeof useSettlementForm>
  let page!: PageWindow
  let root!: HTMLElement

  // The form's money and memo in the shape that lookUp() gives a booked record. Amounts become
  // numbers and lines are sorted, so neither the text in a field nor the order of rows makes a
  // difference.
  const look = () => {
    const { totalAmount, settledOrders, accountDtos, memo } = form.form.data
    const lines = settledOrders
      .map((line): [string, number] => [String(line.orderId), Number(line.settledAmount)])
      .sort()
    const accounts = accountDtos.map(share => [String(share.accountId), Number(share.amount)]).sort()
    return { total: Number(totalAmount), lines, accounts, memo: memo || '' }
  }
  // What the user had before him when he last acted. perform() takes it before the deed, and
  // `phone.ask` takes it again when a question has shown him a colleague's change.
  let seen: ReturnType<typeof look>

  const lookUp = ({ totalAmount: total, lines, accounts, memo }: (typeof books.settlements)[number]) => ({
    total,
    lines: lines.map(({ tradeId, amount }): [string, number] => [tradeId, amount]).sort(),
    accounts: accounts.map(({ accountId, amount }) => [accountId, amount]).sort(),
    memo,
  })

  /** How anybody has saved its money so far: it may stand like that, and what is booked is not asked about again. */
  const saves = new Map<string, SettlementStatus>()
  // Accounts and memo are left out: who changes only these has the same money as before and need
  // not be asked again.
  const moneyIn = ({ total, lines }: Pick<typeof seen, 'total' | 'lines'>) => JSON.stringify([total, lines])
  function noteSave() {
    const own = id && ours().find(other => other.id === id)
    if (own) saves.set(moneyIn(lookUp(own)), own.status)
  }

  // Runs on each save of the form that the sandbox has accepted, even if the answer is then lost.
  // A body without an id must have made exactly one more settlement than the session began with,
  // unless the user agreed to send again.
  function checkSaved(sent: Any) {
    if (!sent.id)
      expect(ours().length === session.settlements + 1 || session.hasAgreed, 'a second one unasked').toBe(
        true,
      )
    const booked = ours().find(other => (sent.id ? other.id === sent.id : other === ours().at(-1)))!
    // A draft books no money yet, so it may differ from what was seen and go beyond its documents
    // without a question.
    if (booked.status === SettlementStatus.draft) return
    const lines = seen.lines.filter(([, paid]) => paid)
    expect(lookUp(booked), 'what is booked was seen').toEqual({ ...seen, lines })
    // With a total of 1500 and one line of 1000, 500 are left and the user must have agreed to
    // that. The same money saved as a draft is no excuse; only if it was already posted like this
    // may the question be left out.
    const rest = seen.total - lines.reduce((sum, [, paid]) => sum + paid, 0)
    if (rest && saves.get(moneyIn(seen)) !== SettlementStatus.posted)
      expect(session.isWarned, 'past its documents unasked').toBe(true)
  }

  // Here, unlike in a browser, an observer keeps its page for ever.
  vi.stubGlobal(
    'MutationObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
  // Plays the line and the server for the form's save. The fates before the gateway call leave the
  // books untouched; those after it have booked the money although the form never hears of it,
  // which is how a second booking could come about.
  vi.stubGlobal('fetch', async (url: URL, init: RequestInit) => {
    if (!isMine) return gateway(url, init)
    const { run } = phone
    const never = new Promise<Response>(() => {})
    if (url.pathname.includes('DetailById') && !how.isRead) throw new TypeError('no line')
    if (!url.pathname.endsWith(api.save.declaration.path)) return gateway(url, init)
    if (how.fate === 'endedBefore') return (end(), never)
    if (how.fate === 'lostBefore') throw new TypeError('no line')
    if (how.fate === 'refused') return Response.json({ code: 500, message: '服务繁忙', result: null })
    const answer = await gateway(url, init)
    // A body can be read only once, so the check reads a clone and leaves the answer itself to the
    // form.
    const { code } = await answer.clone().json()
    try {
      if (code === 200) checkSaved(JSON.parse(String(init.body)))
    } catch (error) {
      // The form would take it for a lost line.
      fault ??= error
    }
    if (how.fate === 'endedAfter') return (end(), never)
    if (how.fate === 'lostAfter') throw new TypeError('no line')
    // If the app was ended while the answer was on its way, the old form gets none and cannot go
    // on beside the new one.
    return run === phone.run ? answer : never
  })

  // Answers each question with the step's `agrees`, and notes which kind of question it was. The
  // titles matched by the pattern speak of more money than the documents, or of no document
  // chosen.
  phone.ask = ({ title = '' }: Confirmation) => {
    // What a colleague has changed is marked, and the user looks at it.
    if (title === changedMeanwhile('', false).title || title === goneMeanwhile('').title) seen = look()
    if (title === resendAnyway.title || title === goneMeanwhile('').title) session.hasAgreed = how.agrees
    if (/多于|未选择/.test(title)) session.isWarned = how.agrees
    return how.agrees
  }

  async function open(): Promise<void> {
    phone.close()
    phone.hasLeft = false
    // Read before the form is mounted, since opening may use up the draft.
    const isRestored = Boolean(phone.draft)
    const invoice = {
      invoiceId: tradeIds[2]!,
      customerType: isSales ? '1' : '2',
      ...(!isSales && { isSales: '0' }),
    }
    ;[, page] = onPage(() => undefined, id ? { id } : start === 'invoice' ? invoice : {})
    root = document.body.appendChild(document.createElement('div'))
    const app = createApp(SettlementForm, { kind: kinds[side] }).provide(PAGE, page)
    app.mount(root)
    phone.close = () => (app.unmount(), root.remove())
    form = screen.form as typeof form
    // Waits at least once before it looks at the state, and once more after loading for what the
    // loaded data sets off.
    do await settled()
    while (form.form.state === 'loading')
    await settled()
    // It was about a record that there is no more, and the user does not want a new one.
    if (phone.hasLeft) return open()
    // A restored draft goes on with the old session: its memo must still be there, and a second
    // booking is still counted from the first opening. Any other opening starts afresh below.
    if (isRestored && phone.draft) return
    memo = ''
    session = { settlements: ours().length, hasAgreed: false, isWarned: false }
    if (start === 'blank')
      form.change({ isCustomer: isSales, partnerId, partnerName: name, businessUserId: '20010' })
    await settled()
  }

  /** Runs until the user can go on, or until the app is ended; the next start follows. */
  async function perform(act: () => unknown) {
    check()
    seen = look()
    // Each attempt has to ask about the money anew. `hasAgreed` is not reset here, as it holds for
    // the whole session.
    session.isWarned = false
    isMine = true
    // end() bumps the run, by which the fetch stub and the end of perform() know that this app is
    // gone.
    const ended = new Promise<void>(resolve => (end = () => (phone.run++, resolve())))
    const { run } = phone
    const rest = async () => {
      await act()
      do await settled()
      while (form.form.isBusy)
      await settled()
    }
    // When the app is ended in the middle of a save, the request never gets an answer and rest()
    // would hang, so the race lets the story go on.
    await Promise.race([rest(), ended])
    isMine = false
    if (run !== phone.run) await open()
  }

  async function restart() {
    await endApp()
    await open()
  }

  /** The documents' amounts, and the total. */
  const fields = () => Array.from(root.querySelectorAll<HTMLInputElement>('input[inputmode=decimal]'))
  // Makes '1,500.00' comparable with a typed '1500'. Decimals that are not all zero stay.
  const read = (field: HTMLInputElement) => field.value.replaceAll(',', '').replace(/\.0+$/, '')

  async function type(place: number, figure: string, isLeft = true) {
    // Place 3 is always the total. Other places wrap round over all fields: with one document
    // there are two, so place 1 is the total as well, and place 2 is the document again.
    const field = fields().at(place === 3 ? -1 : place % fields().length)!
    const figures = () => fields().map(other => other !== field && other.value)
    const before = figures()
    field.focus()
    await nextTick()
    // Types one character at a time, '1500' as 1, 15, 150, 1500, because a half-typed figure must
    // not move the others either. An empty figure starts at length 0 and so still sends one input
    // event, which clears the field.
    for (let length = Math.min(1, figure.length); length <= figure.length; length++) {
      field.value = figure.slice(0, length)
      field.dispatchEvent(new Event('input'))
      await nextTick()
      expect(figures(), 'no figure changes while another is typed').toEqual(before)
    }
    // Leaves the cursor in the field, for an app that is ended before the figure is confirmed.
    if (!isLeft) return
    field.blur()
    await nextTick()
    if (field === fields().at(-1) && Number(figure) > 0)
      expect(read(field), 'a typed total stays').toBe(figure)
  }

  const split = () => {
    const total = Number(form.form.data.totalAmount)
    // The second share is what the first leaves, so rounding loses nothing: 15 becomes 8 and 7.
    const half = Math.round(total / 2)
    const list = [
      { id: us.cash, accountName: '现金', amount: half },
      { id: us.bank, accountName: '银行', amount: total - half },
    ]
    screen.chosen = { list, discount: 0 }
    return form.chooseAccounts()
  }
  async function choose(place: number) {
    const tradeId = tradeIds[place % 3]!
    if (!openOf(tradeId) || !form.form.data.isOrderRel) return
    screen.chosen = [rowOf(tradeId)]
    await form.chooseDocuments()
  }

  // Loads the record afresh, so a colleague saves with the current version while the form still
  // has the older one. Lines and accounts are loaded under other names than they are saved under,
  // hence the renaming.
  async function theirChange(edit: (record: Any) => void) {
    const own = id && ours().find(other => other.id === id)
    if (!own) return
    const {
      loadedOrders: settledOrders,
      accountVos: accountDtos,
      ...record
    }: Any = (await api.load(id)).result
    const body = { ...record, settledOrders, accountDtos }
    edit(body)
    await api.save(body)
  }

  // Does one step. The fate must be set before the deed, since fetch and the questions read it;
  // noteSave() comes after it, so that money counts as saved only from the next step on.
  async function tell({ deed, ...fate }: Step) {
    how = fate
    const { place, figure } = fate
    const text = `新${phone.run}${deed}${figure}`
    const deeds: Record<Step['deed'], () => unknown> = {
      choose: () => choose(place),
      remove() {
        const buttons = root.querySelectorAll<HTMLElement>('[aria-label=删除]')
        if (!buttons.length) return
        buttons[place % buttons.length]!.click()
      },
      type: () => type(place, figure),
      async visit() {
        const before = JSON.stringify(look())
        for (const field of fields()) {
          field.focus()
          await nextTick()
          field.blur()
          await nextTick()
        }
        const total = String(form.form.data.totalAmount)
        // With a field marked invalid the total is not typed again, as only a form in order has to
        // stay the same after that.
        const isMended = fields().every(field => !field.matches('[aria-invalid]'))
        if (isMended && Number(total) > 0) await type(3, total)
        expect(JSON.stringify(look()), 'a visit changes nothing, nor the same total').toBe(before)
      },
      split,
      memo: () => (form.form.data.memo = memo = text),
      post: () => perform(() => form.form.submit()),
      async leave() {
        // The back hooks are asked in turn until one takes the tap; only if none does is the page
        // closed.
        await perform(() => [...page.hooks.back].some(hook => hook('backbutton')) || closePage(page))
        if (phone.hasLeft) memo = ''
      },
      end: restart,
      async endTyping() {
        await type(place, figure, false)
        await restart()
      },
      async theyCollect() {
        // No more than is still open: '1500' on a debt of 1000 collects 1000. '52,5' is no number
        // and counts as 0, so like '' and '-500' it collects nothing.
        const paid = Math.min(openOf(tradeIds[place % 3]), Number(figure) || 0)
        if (paid <= 0) return
        const settledOrders = [{ orderId: tradeIds[place % 3], settledAmount: paid }]
        await done(api.save(request(paid, [], { settledOrders })))
        // Marks it as a colleague's, or checkSaved() would take it for a second booking of the
        // form.
        others.add(books.settlements.at(-1)!.id)
      },
      async theyReverse() {
        const last = books.settlements.findLast(
          other => others.has(other.id) && other.partnerId === partnerId,
        )
        if (last?.status === SettlementStatus.posted)
          await done(api.reverse({ id: last.id, version: last.version }))
      },
      /** Goods were weighed again. */
      async theyCut() {
        const trades: Any = isSales ? salesOrder : purchaseOrder
        const document = (await trades.load(tradeIds[place % 3])).result
        document.feeInfo = document.feeDetailInfo
        for (const row of document.goodsInfo) row[isSales ? 'changeUnitAmount' : 'purchaseUnitAmount'] /= 2
        await trades.save({ ...document, scenes: 5 })
      },
      theyMemo: () => theirChange(record => (record.memo = text)),
      theyLine: () =>
        theirChange(record => {
          const [first] = record.settledOrders
          if (!first) return
          // The total has to move before the line is overwritten, as it needs the old amount: 1500
          // with 1000 on the line becomes 510 with 10, and the 500 beyond it stay.
          record.totalAmount += 10 - first.settledAmount
          first.settledAmount = 10
          record.accountDtos = [{ accountId: us.bank, amount: record.totalAmount }]
        }),
      theyPost: () => theirChange(record => (record.settlementStatus = SettlementStatus.posted)),
      async theyDelete() {
        const own = id && ours().find(other => other.id === id)
        if (own) await api.remove({ deletedDtos: [{ id: own.id, version: own.version }] })
      },
    }
    await deeds[deed]()
    await settled()
    noteSave()
    if (fault) throw fault
  }

  // What must hold whenever the form is at rest: the memo is kept, the total is never below the
  // sum of its lines, and no line pays more than is due.
  function check() {
    const { data } = form.form
    if (memo) expect(data.memo, 'nothing typed is lost').toBe(memo)
    const lines = data.settledOrders.map(
      line => [Number(line.originAmount), Number(line.settledAmount)] as const,
    )
    const rest = Number(data.totalAmount) - lines.reduce((sum, [, paid]) => sum + paid, 0)
    // What is no number, or less than nothing, stays for the user to mend.
    if (Number.isNaN(rest) || lines.some(([, paid]) => paid < 0)) return
    expect(rest, 'the total is the lines and what is beyond them').toBeGreaterThanOrEqual(0)
    for (const [due, paid] of lines) expect(paid, 'more than is due').toBeLessThanOrEqual(due)
    // Money may lie beyond the documents only once they are paid in full: 4000 for debts of 1000
    // and 2000 fills both and leaves 1000. A record that was saved otherwise, even as a draft, may
    // stand as it is.
    if (rest && !saves.has(moneyIn(look())))
      for (const [due, paid] of lines) expect(paid, 'a document is left unpaid').toBe(due)
  }

  // Before the form opens, so that the first check already knows the starting record's money.
  noteSave()
  await open()
  if (id) expect(look(), 'a saved record opens as it is').toEqual(lookUp(ours()[0]!))
  for (const one of steps) {
    await tell(one)
    if (form.form.state === 'ready' && !phone.hasLeft) check()
    if (phone.hasLeft) await open()
    // Somebody has deleted it: the user reads that, and has nothing to go on with.
    if (form.form.state === 'failed') return phone.close()
  }
  // Whatever happened before, a user with a good line who agrees to what he is asked must get the
  // form saved within five taps.
  for (let taps = 0; taps < 5 && !phone.hasLeft; taps++) {
    how = calm
    // He reads what is left of each document, and types that.
    for (const [place, line] of form.form.data.settledOrders.entries()) {
      const own = ours().find(
        other => other.id === form.form.data.id && other.status === SettlementStatus.posted,
      )
      // A posted settlement has already lowered what is open, so its own share is added back: with
      // 1000 paid on a debt of 1000, 0 is open but 1000 may stand on the line.
      const due =
        openOf(line.orderId) + (own?.lines.find(({ tradeId }) => tradeId === line.orderId)?.amount ?? 0)
      // Written as a negation so that an amount that is no number is mended too; with `<` and `>`
      // it would slip through.
      if (!(Number(line.settledAmount) >= 0 && Number(line.settledAmount) <= due))
        await type(place, String(due))
    }
    if (!(Number(form.form.data.totalAmount) > 0)) await type(3, '5000')
    if (!form.form.data.accountDtos.length) await split()
    await tell({ deed: 'post', ...calm })
  }
  expect(phone.hasLeft, `it can always be saved: ${noticeText()}`).toBe(true)
  phone.close()
}

it.each(
  (['collection', 'payment'] as const).flatMap(side =>
    (['blank', 'invoice', 'draft', 'posted', 'older'] as const).map(start => [side, start] as const),
  ),
)(
  'a %s books what was seen, and nothing past its documents unasked (%s)',
  async (side, start) => {
    // Up to twelve steps a story, for each of the ten pairs of side and start. The known story is
    // played in addition to the drawn ones.
    const story = fc.asyncProperty(fc.array(step, { maxLength: 12 }), steps => play(side, start, steps))
    await fc.assert(story, { ...storiesOf(6), examples: [[known]] })
  },
  3_600_000,
)
