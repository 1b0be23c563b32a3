/**
 * Two people and one document of goods, with the sandbox behind them: random stories against what it promises.
 * `STORIES=5000` plays more of them.
 */
import fc from 'fast-check'
import { expect, it, vi } from 'vitest'
import { SaveScenes, type FeeLine } from '@/api/erp/documents'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as futuresSales from '@/api/erp/futuresSale'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturns from '@/api/erp/purchaseReturn'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturns from '@/api/erp/salesReturn'
import { changedMeanwhile, goneMeanwhile, resendAnyway } from '@/hooks/formTexts'
import { endApp, phone } from '../../../../testing/storyPhone'
import { onPage, settled } from '../../../../testing/page'
import type { Confirmation } from '@/hooks/useConfirm'
import { closePage, type PageWindow } from '@/shell/navigation'
import { useMenu } from '@/store/modules/menu'
import { multiply, sum } from '@/utils/decimal'
import { copyOf } from '@/utils/merge'
import { storiesOf } from '../../../../testing/stories'
import { findTrade, isPosted, tradesOf, type Trade } from '../../../../sandbox/erp/books'
import { returnableWeightOf } from '../../../../sandbox/erp/draws'
import { holdingsOf, weightIn } from '../../../../sandbox/erp/stock'
import { saved, shareCompany, type Company } from '../../../../sandbox/erp/testing'
import { createLine } from '../components/lines'
import { confirmChange } from './confirmations'
import { purchaseReturn, spotPurchase } from './purchaseForms'
import { futuresSale, salesReturn, spotSale } from './salesForms'
import { useDocumentForm, type DocumentForm } from './useDocumentForm'

vi.mock('@/hooks/useConfirm', () => import('../../../../testing/storyPhone'))
vi.mock('@/shell/drafts', () => import('../../../../testing/storyPhone'))
vi.mock('@/shell/navigation', async load => ({
  ...(await load<object>()),
  ...(await import('../../../../testing/storyPhone')),
}))

/** As it is sent: the two documents name their figures differently. */
type Line = any
type Doc = any

const drawing = {
  fields: { price: 'changeUnitAmount', weight: 'changeWeight', amount: 'changeGoodsAmount' },
  weigh: (line: Line, weight: number) => (line.associatedDocumentDetails[0].changeWeight = weight),
}
const fromSupplier = { party: 'supplier', due: 'orderAmountPayment', feeSign: 1 } as const
const toCustomer = { party: 'customer', due: 'orderAmountInfund', feeSign: -1 } as const

const kinds = {
  purchase: {
    ...fromSupplier,
    form: spotPurchase,
    api: purchaseOrder,
    fields: { price: 'purchaseUnitAmount', weight: 'purchaseWeight', amount: 'purchaseGoodsAmount' },
    weigh: (line: Line, weight: number) => (line.purchaseWeight = weight),
  },
  sale: { ...toCustomer, ...drawing, form: spotSale, api: salesOrder },
  futuresSale: {
    ...toCustomer,
    ...drawing,
    form: futuresSale,
    api: futuresSales,
    weigh: (line: Line, weight: number) => (line.changeWeight = weight),
  },
  salesReturn: { ...toCustomer, ...drawing, feeSign: 1, form: salesReturn, api: salesReturns },
  purchaseReturn: { ...fromSupplier, ...drawing, form: purchaseReturn, api: purchaseReturns },
} as const
type Category = keyof typeof kinds

/** What the two products of a story are drawn from. Of a sale the first was there at the start. */
async function makeSources(us: Company, category: Category): Promise<Record<string, string | null>> {
  const [second, first] = us.goodsIds
  const buy = (goodsId: string) => saved(purchaseOrder.save(us.purchase(9000, 40, goodsId)))
  const bought = { [first]: null, [second]: await buy(second) }
  if (category === 'purchaseReturn') return { ...bought, [first]: await buy(first) }
  if (category === 'salesReturn') {
    const lines = us.goodsIds.map(id => us.drawn(50, [[bought[id]!, 9000]], id))
    const sold = await saved(salesOrder.save(us.toCustomer(...lines)))
    return { [first]: sold, [second]: sold }
  }
  if (category !== 'futuresSale') return bought
  const goodsInfo = us.goodsIds.flatMap(id => us.contract(9000, 5, id).goodsInfo)
  const contract = await saved(futuresPurchase.save({ ...us.contract(9000, 5), goodsInfo }))
  return { [first]: contract, [second]: contract }
}

const mine = ['price', 'weigh', 'memo', 'addLine', 'removeLine', 'addFee', 'addPhoto'] as const
const choices = ['priceTwin', 'party', 'newName', 'takenName'] as const
const saves = ['post', 'post', 'post', 'settle', 'leave', 'end'] as const
const theirs = ['theyWeigh', 'theyAddFee', 'theyAddPhoto', 'theyShip', 'theyRemoveLine', 'theyParty'] as const
const step = fc.record({
  deed: fc.constantFrom(...mine, ...choices, ...saves, ...theirs, 'theyPost', 'theyDelete', 'theyDraw'),
  /** What becomes of a save, of the reading after it, and of the questions. */
  fate: fc.constantFrom('ok', 'ok', 'refused', 'lostBefore', 'lostAfter', 'endedBefore', 'endedAfter'),
  isRead: fc.boolean(),
  agrees: fc.boolean(),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never
const calm = { fate: 'ok', isRead: true, agrees: true } as const

const visitCompany = shareCompany(({ books }) => Object.assign(books.goods[1]!, { initialWeight: 900_000 }))

async function play(category: Category, isNew: boolean, steps: Step[]) {
  const { api, fields, due, feeSign, party, weigh, form: kind } = kinds[category]
  // The form of an earlier story may still be there.
  Object.assign(phone, { run: phone.run + 1, draft: '' })
  const { us, gateway } = await visitCompany()
  useMenu().permissionList = [kind.changePermission]
  const [second, first] = us.goodsIds
  const sources = await makeSources(us, category)
  let count = 10
  const number = () => ++count

  const restOf = (goodsId: string) =>
    category === 'salesReturn'
      ? returnableWeightOf(us.books, findTrade(us.books, sources[goodsId]!)!, goodsId)
      : weightIn(holdingsOf(us.books), { goodsId, purchaseId: sources[goodsId] })

  function lineOf(goodsId: string): Line {
    if (category === 'purchase') return { goodsId, isPackage: 0, purchaseWeight: 100, purchaseUnitAmount: 50 }
    const originOrderId = sources[goodsId] ?? undefined
    if (category === 'futuresSale')
      return {
        ...us.drawn(50, [], goodsId),
        changeWeight: 100,
        orderId: originOrderId,
        remainingWeight: restOf(goodsId),
      }
    const documents = [{ originOrderId, currentWeight: restOf(goodsId), changeWeight: 100 }]
    const line = createLine({ goods: { goodsId, isPackage: 0 }, documents, allInventory: '100' } as never)
    return { ...line, changeUnitAmount: 50 }
  }
  /** A second line of the first product, told by its price. */
  const twinOf = (price: number) => ({ ...lineOf(first), [fields.price]: price })
  const isTwin = (line: Line) =>
    line.goodsId === first && Number(line[fields.price] ?? line.unitAmount) >= 1000

  const [partnerId, partnerName] = [`${party}Id`, `${party}Name`] as const
  const partners = (): any[] => us.books[`${party}s`]
  const choose = (doc: Doc, partner: any, id = partner.id) =>
    Object.assign(doc, { [partnerId]: id, [partnerName]: partner[partnerName] })
  const namesakes = (name: string) => partners().filter(partner => partner[partnerName] === name).length
  const head = { ...us.purchase(1, 1), ...us.toCustomer(), scenes: SaveScenes.newDraft }
  Object.assign(head, { customerName: '客户甲', supplierName: '供应商甲' })
  Object.assign(head, category === 'futuresSale' && { purchaseOrderId: sources[first] })
  const others = new Set(us.books.trades.map(({ id }) => id))
  const documents = () => tradesOf(us.books, category).filter(({ id }) => !others.has(id))
  const id = isNew
    ? undefined
    : await saved(api.save({ ...head, goodsInfo: [lineOf(first), lineOf(second), twinOf(1000)] } as never))

  /** The papers of goods at sea are sorted by kind. */
  const urlsOf = (files: Doc[]): string[] => files.flatMap(file => file.url ?? urlsOf(file.attachmentInfo))
  function addPhoto({ attachmentInfo: files }: Doc, url: string) {
    if (category !== 'futuresSale') return files.push({ url })
    if (!files.length) files.push({ futuresPurchaseOrderAttachmentType: 5, attachmentInfo: [] })
    files[0].attachmentInfo.push({ url })
  }
  const photosIn = ({ attachments, papers = [] }: Trade) => urlsOf([...attachments, ...papers])

  let how: Omit<Step, 'deed'> = calm
  let isMine = false
  let questions = 0
  let end = () => {}
  /** Since the form was opened: how many documents there were, and what its user has been asked and shown. */
  let session = { documents: 0, hasAgreed: false, isForced: false, hasSeenWeight: true }
  let typed = nothingTyped()
  let theirs = nothingTheirs()

  function checkAmounts(sent: Doc) {
    const amounts = sent.goodsInfo.map((line: Line) => multiply(line[fields.price], line[fields.weight]))
    expect(sent.goodsInfo.map((line: Line) => String(line[fields.amount]))).toEqual(amounts)
    expect(String(sent.orderOriginAmount)).toBe(sum(amounts))
    const fees = Number(sum(sent.feeInfo.map(({ fee }: FeeLine) => fee)))
    expect(Number(sent[due])).toBe(Number(sum(amounts)) + fees * feeSign)
  }

  /** What the gateway has accepted. */
  function checkSaved(sent: Doc) {
    const trade = documents().at(-1)!
    if (sent.scenes <= SaveScenes.postNew) {
      const isFirst = documents().length === session.documents + 1
      expect(isFirst || session.hasAgreed, 'a second document only when the user has agreed').toBe(true)
      theirs = nothingTheirs()
    }
    if (sent.scenes === SaveScenes.forceChange)
      expect(session.isForced, 'a posted document is changed by who was asked').toBe(true)
    const { weight, cntrNo, fees, photos, hasRemoved } = theirs
    if (weight && trade.lines[0]!.weight !== weight)
      expect(session.hasSeenWeight, 'a colleague’s weight is not taken back unseen').toBe(true)
    theirs.weight = undefined
    if (cntrNo) expect(trade.cntrNo).toBe(cntrNo)
    if (typed.partner) {
      expect(trade.partnerName, 'the partner that was chosen').toBe(typed.partner)
      expect(namesakes(typed.partner), 'no partner twice unasked').toBeLessThanOrEqual(typed.mostNamesakes)
    }
    const twins = trade.lines.filter(isTwin).map(({ unitAmount }) => unitAmount)
    expect(twins, 'the second line of one product').toEqual(isNew ? [] : [typed.twin || twins[0]])
    expect(trade.fees.map(({ feeType }) => feeType)).toEqual(expect.arrayContaining(fees))
    expect(photosIn(trade)).toEqual(expect.arrayContaining(photos))
    if (typed.isLineOut) expect(trade.lines.map(({ goodsId }) => goodsId)).not.toContain(second)
    if (typed.hasLine) theirs.hasRemoved = false
    else if (hasRemoved) expect(trade.lines.map(({ goodsId }) => goodsId)).not.toContain(second)
    const products = trade.lines.filter(line => !isTwin(line)).map(line => line.goodsId)
    for (const names of [trade.fees.map(fee => fee.feeType), products])
      expect(new Set(names).size, 'no row twice').toBe(names.length)
  }

  const save = api.save.declaration.path
  /** The form would take it for a lost line. */
  let fault: unknown
  const collect = (check: () => void) => {
    try {
      check()
    } catch (error) {
      fault ??= error
    }
  }
  vi.stubGlobal('fetch', async (url: URL, init: RequestInit) => {
    if (!isMine) return gateway(url, init)
    const { run } = phone
    const never = new Promise<Response>(() => {})
    if (url.pathname.includes('Detail') && !how.isRead) throw new TypeError('no line')
    if (!url.pathname.endsWith(save)) return gateway(url, init)
    if (how.fate === 'endedBefore') return (end(), never)
    if (how.fate === 'lostBefore') throw new TypeError('no line')
    if (how.fate === 'refused') return Response.json({ code: 500, message: '服务繁忙', result: null })
    const sent = JSON.parse(String(init.body))
    collect(() => checkAmounts(sent))
    const answer = await gateway(url, init)
    const { code, result } = await answer.clone().json()
    if (code === 200 && !result?.hasError && !result?.repeatFlag) collect(() => checkSaved(sent))
    if (how.fate === 'endedAfter') return (end(), never)
    if (how.fate === 'lostAfter') throw new TypeError('no line')
    return run === phone.run ? answer : never
  })

  phone.ask = ({ title }: Confirmation) => {
    collect(() => expect(++questions, 'a save comes to an end').toBeLessThan(50))
    if (questions > 50) return false
    if (title === confirmChange.title) session.isForced = how.agrees
    if (title?.includes('重名')) {
      const isOwn = typed.partner.startsWith('新') && !session.hasAgreed
      collect(() => expect(isOwn, 'asked about the partner that he has just made').toBe(false))
      if (how.agrees) typed.mostNamesakes++
    }
    if (title === resendAnyway.title || title === goneMeanwhile('').title) session.hasAgreed = how.agrees
    if (title === changedMeanwhile('', false).title) session.hasSeenWeight = true
    return how.agrees
  }

  let form!: DocumentForm<Doc>
  let page!: PageWindow

  async function open(): Promise<void> {
    phone.close()
    phone.hasLeft = false
    const isRestored = Boolean(phone.draft)
    const query: Record<string, string> = id ? { id, editType: category === 'purchase' ? '3' : '4' } : {}
    const [opened, window, app] = onPage(() => useDocumentForm<Doc>(kind as never), query)
    ;[form, page, phone.close] = [opened, window, () => app.unmount()]
    do await settled()
    while (form.state === 'loading')
    await settled()
    // What a colleague has changed is marked, or all that the form shows.
    session.hasSeenWeight = true
    // It was about a document that there is no more, and the user does not want a new one.
    if (phone.hasLeft) return open()
    if (isRestored && phone.draft) return checkSources()
    if (isRestored) checkBooks()
    typed = nothingTyped()
    session = { documents: documents().length, hasAgreed: false, isForced: false, hasSeenWeight: true }
    if (isNew) Object.assign(form.data, { ...head, scenes: undefined, goodsInfo: [lineOf(first)] })
  }

  /** A new document knows what its sources hold by now. */
  function checkSources() {
    if (category === 'purchase' || !form.isNew) return
    const shownIn = (line: Line) =>
      category === 'futuresSale' ? line.remainingWeight : line.associatedDocumentDetails[0].currentWeight
    for (const line of form.data.goodsInfo as Line[]) expect(shownIn(line)).toBe(restOf(line.goodsId))
  }

  /** Runs until the user can go on, or until the app is ended; the next start follows. */
  async function perform(act: () => unknown) {
    isMine = true
    const ended = new Promise<void>(resolve => (end = () => (phone.run++, resolve())))
    const { run } = phone
    const rest = async () => {
      await act()
      do await settled()
      while (form.isBusy)
      await settled()
    }
    await Promise.race([rest(), ended])
    isMine = false
    if (run !== phone.run) await open()
  }

  async function change(edit: (doc: Doc) => void, scenes?: SaveScenes) {
    const trade = documents().at(-1)
    if (!trade || isNew) return false
    const doc: Doc = copyOf((await api.load(trade.id)).result)
    doc.feeInfo = doc.feeDetailInfo ?? doc.purchaseFeeInfo
    edit(doc)
    doc.scenes = scenes ?? (isPosted(trade) ? SaveScenes.forceChange : SaveScenes.editDraft)
    const { code, result } = await api.save(doc)
    return code === 200 && !result?.hasError
  }

  /** A colleague's form has worked out the rest. */
  function weighLine(line: Line, weight: number) {
    weigh(line, weight)
    return Object.assign(line, { [fields.weight]: weight })
  }

  async function tell({ deed, ...fate }: Step) {
    // Goods go back between those who have dealt with them, and the lines of a futures sale come with its contract.
    if (category.endsWith('Return') && /party|name/i.test(deed)) return
    if (category === 'futuresSale' && deed === 'addLine') return
    how = fate
    questions = 0
    const doc: Doc = form.data
    const line: Line = doc.goodsInfo[0]
    const name = `新${number()}`
    const has = (rows: Line[]) => rows.some(({ goodsId }) => goodsId === second)
    const deeds: Record<Step['deed'], () => unknown> = {
      price: () => (line[fields.price] = typed.price = count),
      weigh() {
        // Typed, or chosen anew.
        if (count % 2 && category !== 'futuresSale')
          line.associatedDocumentDetails = lineOf(first).associatedDocumentDetails
        weigh(line, (typed.weight = count))
      },
      memo: () => (doc.memo = typed.memo = name),
      addLine: () =>
        has(doc.goodsInfo) ||
        (doc.goodsInfo.push(lineOf(second)), Object.assign(typed, { hasLine: true, isLineOut: false })),
      removeLine() {
        typed.isLineOut ||= has(doc.goodsInfo)
        doc.goodsInfo = doc.goodsInfo.filter((row: Line) => row.goodsId !== second)
      },
      priceTwin() {
        const twin = doc.goodsInfo.find(isTwin)
        if (twin) twin[fields.price] = typed.twin = 1000 + count
      },
      party() {
        choose(doc, partners()[1])
        typed.partner = partners()[1][partnerName]
        typed.mostNamesakes = 99
      },
      newName() {
        choose(doc, { [partnerName]: (typed.partner = `${name}${phone.run}`) }, null)
        typed.mostNamesakes = 1
      },
      takenName() {
        choose(doc, partners()[0], null)
        typed.partner = partners()[0][partnerName]
        typed.mostNamesakes = namesakes(typed.partner)
      },
      addFee: () => (doc.feeInfo.push({ feeType: name, fee: 1 }), typed.fees.push(name)),
      addPhoto: () => (addPhoto(doc, name), typed.photos.push(name)),
      post: () => perform(() => form.submit()),
      settle: () => perform(() => (form.kind.settle ? form.settle() : form.submit())),
      async leave() {
        questions = 0
        await perform(() => [...page.hooks.back].some(hook => hook('backbutton')) || closePage(page))
        // A posted sale is left without one.
        if (phone.hasLeft && !(how.agrees && questions)) typed = nothingTyped()
      },
      async end() {
        await endApp()
        await open()
      },
      async theyWeigh() {
        const weight = count
        if (await change(({ goodsInfo }) => weighLine(goodsInfo[0], weight)))
          [theirs.weight, session.hasSeenWeight] = [weight, false]
      },
      theyAddFee: async () =>
        (await change(({ feeInfo }) => feeInfo.push({ feeType: name, fee: 1 }))) && theirs.fees.push(name),
      theyAddPhoto: async () =>
        (await change(changed => addPhoto(changed, name))) && theirs.photos.push(name),
      theyShip: async () => {
        const cntrNo = `MSCU${String(count).padStart(7, '0')}`
        if (await change(changed => (changed.cntrNo = cntrNo))) theirs.cntrNo = cntrNo
      },
      async theyRemoveLine() {
        const remove = (changed: Doc) =>
          (changed.goodsInfo = changed.goodsInfo.filter((row: Line) => row.goodsId !== second))
        theirs.hasRemoved ||= await change(remove)
      },
      // What stands in the books already, the colleague has seen.
      theyParty: () =>
        change(changed => {
          if (changed[partnerName] === typed.partner) typed.partner = ''
          choose(changed, partners()[1])
        }),
      theyPost: async () => {
        const trade = documents().at(-1)
        if (trade && !isPosted(trade)) await change(() => {}, SaveScenes.postDraft)
      },
      async theyDelete() {
        const trade = documents().at(-1)
        if (!trade || isNew) return
        await api.remove({ id: trade.id, version: trade.version, scenes: isPosted(trade) ? 2 : 1 })
        session.documents = documents().length
      },
      /** Another document draws on the same. */
      async theyDraw() {
        const goodsInfo = us.goodsIds.map(id => weighLine(lineOf(id), 1))
        others.add(await saved(api.save({ ...head, scenes: SaveScenes.postNew, goodsInfo } as never)))
      },
    }
    await deeds[deed]()
    await settled()
    if (fault) throw fault
  }

  function checkTyped(doc: {
    memo?: unknown
    fees: unknown[]
    photos: unknown[]
    price: unknown
    weight: unknown
  }) {
    const { memo, price, weight, fees, photos } = typed
    if (memo) expect(doc.memo, 'nothing typed is lost').toBe(memo)
    if (price) expect(Number(doc.price), 'nothing typed is lost').toBe(price)
    if (weight) expect(Number(doc.weight), 'nothing typed is lost').toBe(weight)
    expect(doc.fees).toEqual(expect.arrayContaining(fees))
    expect(doc.photos).toEqual(expect.arrayContaining(photos))
  }
  function checkBooks() {
    const trade = documents().at(-1)
    if (!trade) return
    const [{ weight, unitAmount: price }] = trade.lines as [Line]
    const photos = photosIn(trade)
    checkTyped({ memo: trade.memo, weight, price, photos, fees: trade.fees.map(fee => fee.feeType) })
  }
  function check() {
    // Left in doubt, it is on the phone.
    if (phone.hasLeft) return phone.draft || checkBooks()
    const { memo, goodsInfo, feeInfo, attachmentInfo }: Doc = form.data
    const { [fields.weight]: weight, [fields.price]: price } = goodsInfo[0]
    const photos = urlsOf(attachmentInfo)
    checkTyped({ memo, weight, price, photos, fees: feeInfo.map((fee: FeeLine) => fee.feeType) })
  }

  await open()
  for (const one of steps) {
    await tell(one)
    if (form.state === 'ready') check()
    if (phone.hasLeft) await open()
    // Somebody has deleted it: the user reads that, and has nothing to go on with.
    if (form.state === 'failed') return phone.close()
  }
  for (let taps = 0; taps < 4 && !phone.hasLeft; taps++) await tell({ deed: 'post', ...calm })
  expect(phone.hasLeft, 'it can always be saved').toBe(true)
  check()
  phone.close()
}

const nothingTyped = () => ({
  memo: '',
  price: 0,
  weight: 0,
  /** The second, taken out and added again. */
  hasLine: false,
  isLineOut: false,
  /** The price of the second line of one product. */
  twin: 0,
  partner: '',
  mostNamesakes: 99,
  fees: [] as string[],
  photos: [] as string[],
})
const nothingTheirs = () => ({
  weight: undefined as number | undefined,
  cntrNo: '',
  fees: [] as string[],
  photos: [] as string[],
  hasRemoved: false,
})

/** They went wrong once. */
const known: Step[][] = [
  [
    { ...calm, deed: 'theyAddPhoto' },
    { ...calm, deed: 'removeLine' },
  ],
  [
    { ...calm, deed: 'theyDraw' },
    { ...calm, deed: 'theyShip' },
    { ...calm, deed: 'weigh' },
  ],
  [
    { ...calm, deed: 'weigh' },
    { ...calm, deed: 'settle', fate: 'endedAfter' },
    { ...calm, deed: 'theyWeigh' },
  ],
  [
    { ...calm, deed: 'newName' },
    { ...calm, deed: 'post', fate: 'lostAfter' },
  ],
  [
    { ...calm, deed: 'takenName' },
    { ...calm, deed: 'theyParty' },
  ],
  [
    { ...calm, deed: 'weigh' },
    { ...calm, deed: 'post', fate: 'lostAfter' },
    { ...calm, deed: 'theyWeigh' },
  ],
  [
    { ...calm, deed: 'removeLine' },
    { ...calm, deed: 'addLine' },
    { ...calm, deed: 'leave', fate: 'lostAfter' },
  ],
  [
    { ...calm, deed: 'theyDelete' },
    { ...calm, deed: 'post', fate: 'endedBefore' },
    { ...calm, deed: 'post', fate: 'endedAfter' },
  ],
  [
    { ...calm, deed: 'price' },
    { ...calm, deed: 'theyPost' },
    { ...calm, deed: 'weigh' },
    { ...calm, deed: 'post', fate: 'lostAfter' },
  ],
]

it.each(
  (Object.keys(kinds) as Category[]).flatMap(category => [
    [category, false] as const,
    [category, true] as const,
  ]),
)(
  'a %s keeps its promises in whatever order things happen (new: %s)',
  async (category, isNew) => {
    const story = fc.asyncProperty(fc.array(step, { maxLength: 12 }), steps => play(category, isNew, steps))
    await fc.assert(story, { ...storiesOf(14), examples: known.map(steps => [steps]) })
  },
  600_000,
)
