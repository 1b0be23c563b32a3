/**
 * Two people and one contract on its way, with the sandbox behind them: random stories of its stages. `STORIES=5000` plays
 * more of them.
 */
import fc from 'fast-check'
import { expect, it, vi } from 'vitest'
import { stageDateFields, type Stage } from '@/api/erp/futures'
import * as futuresPurchases from '@/api/erp/futuresPurchase'
import { endApp, phone } from '../../../../../testing/storyPhone'
import { onPage, settled } from '../../../../../testing/page'
import { storiesOf } from '../../../../../testing/stories'
import { saved, shareCompany } from '../../../../../sandbox/erp/testing'
import { listStages } from './rules/stages'
import { useStageChange } from './useStageChange'

vi.mock('@/hooks/useConfirm', () => import('../../../../../testing/storyPhone'))
vi.mock('@/shell/drafts', () => import('../../../../../testing/storyPhone'))
vi.mock('@/shell/navigation', async load => ({
  ...(await load<object>()),
  ...(await import('../../../../../testing/storyPhone')),
}))

/** Colleagues have others. */
const DAY = '2025-07-01'
const stages = listStages(true)
const step = fc.record({
  deed: fc.constantFrom('aim', 'aim', 'date', 'save', 'save', 'end', 'theyMove', 'theyMove'),
  stage: fc.constantFrom(...stages),
  fate: fc.constantFrom('ok', 'ok', 'refused', 'lostBefore', 'lostAfter'),
  agrees: fc.boolean(),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never

const visitCompany = shareCompany()

async function play(steps: Step[]) {
  const { us, gateway } = await visitCompany()
  Object.assign(phone, { draft: '', hasLeft: false })
  const id = await saved(futuresPurchases.save(us.contract(1000, 5)))
  const recorded = () => us.books.trades.find(trade => trade.id === id)!.contract!.stages
  const reached = () => recorded().at(-1)!.stageType
  let { form, choose } = {} as ReturnType<typeof useStageChange>
  /** What the user has chosen, and where the contract stood before his eyes. */
  let wish: { from: Stage; target: Stage } | undefined
  let shipDate = ''
  /** The stages whose date the user has typed. */
  const typed = new Set<Stage>()
  let fate: Step['fate'] = 'ok'

  async function open() {
    phone.close()
    phone.hasLeft = false
    const [screen, , app] = onPage(() => useStageChange(id), { id })
    ;({ form, choose } = screen)
    phone.close = () => app.unmount()
    for (let turn = 0; turn < 200 && (!turn || form.state === 'loading'); turn++) await settled()
    expect(form.state).toBe('ready')
    if (phone.draft) return
    ;[wish, shipDate] = [undefined, '']
    typed.clear()
  }

  vi.stubGlobal('fetch', async (url: URL, init: RequestInit) => {
    if (!url.pathname.endsWith('editFuturesState')) return gateway(url, init)
    // The second try goes well.
    const first = fate
    fate = 'ok'
    if (first === 'lostBefore') throw new TypeError('no line')
    if (first === 'refused') return Response.json({ code: 500, message: '服务繁忙', result: null })
    const answer = await gateway(url, init)
    if (first === 'lostAfter') throw new TypeError('no line')
    return answer
  })

  const datesOf = () =>
    Object.fromEntries(
      recorded().map(record => [record.stageType, record[stageDateFields[record.stageType]]]),
    )

  async function save() {
    const before = reached()
    const dates = datesOf()
    await form.submit()
    await settled()
    const after = reached()
    if (after < before)
      expect({ from: before, target: after }, 'only what the user has seen is taken back').toEqual(wish)
    for (const { stageType } of recorded().slice(1))
      if (stageType <= before && !typed.has(stageType))
        expect(datesOf()[stageType], 'as a colleague has recorded it').toBe(dates[stageType])
    if (!phone.hasLeft) return
    expect(after, 'a stage ahead is reached').toBeGreaterThanOrEqual(wish?.target ?? 0)
    if (shipDate && after >= 40) expect(recorded()[3]!.shipDate, 'as typed').toBe(shipDate)
  }

  const deeds: Record<Step['deed'], (stage: Stage) => unknown> = {
    aim(stage) {
      choose(stage)
      wish = { from: form.data.reached, target: stage }
      for (const record of form.data.records.filter(({ stageType }) => stageType <= stage)) {
        const field = stageDateFields[record.stageType]
        if (!record[field]) typed.add(record.stageType)
        record[field] ||= DAY
        if (record.stageType === 80)
          Object.assign(record, { storageId: us.storageIds[0], storageName: '默认店仓' })
      }
    },
    date(stage) {
      if (form.data.target >= 40) {
        form.data.records[3]!.shipDate = shipDate = `2025-05-${stage / 10 + 10}`
        typed.add(40)
      }
    },
    save,
    async end() {
      await endApp()
      await open()
    },
    async theyMove(stage) {
      fate = 'ok'
      await us.moveTo(id, stage)
    },
  }
  await open()
  for (const { deed, stage, agrees, ...rest } of steps) {
    ;({ fate } = rest)
    phone.ask = () => agrees
    await deeds[deed](stage)
    await settled()
    const { reached } = form.data
    // A colleague may have gone further.
    const isPast = wish && wish.from < wish.target && wish.target < reached
    if (isPast || reached === wish?.target) wish = undefined
    if (phone.hasLeft) await open()
  }
  phone.close()
}

const calm = { fate: 'ok', agrees: true } as const
it('a contract keeps its stages in whatever order things happen', async () => {
  const story = fc.asyncProperty(fc.array(step, { maxLength: 10 }), play)
  const overtaken: Step[] = [
    { ...calm, deed: 'aim', stage: 40 },
    { ...calm, deed: 'theyMove', stage: 60 },
    { ...calm, deed: 'save', stage: 10 },
  ]
  await fc.assert(story, { ...storiesOf(40), examples: [[overtaken]] })
}, 600_000)
