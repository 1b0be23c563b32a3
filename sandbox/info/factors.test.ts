import { expect, it } from 'vitest'
import type { Id } from '@/api/envelope'
import * as plans from '@/api/info/factorPlans'
import * as factors from '@/api/info/factors'
import { reminders, RemindKind } from '@/api/info/reminders'
import { previewReading } from '@/pages/cia/factorConfig/rules'
import { readDisplayNumber } from '@/pages/cia/figures'
import { done, startSandbox } from '../testing.ts'
import { factors as library } from './sample/factors.ts'

const [SHEN, LIN] = ['20001', '20002']
/** A dearer dollar makes beef dearer; more exports make it cheaper. */
const [DOLLAR, EXPORTS] = [3001, 2001]

const readFactor = async (factorId: Id) => (await done(factors.load({ factorId })))!
const readFirstPlan = async () => (await done(plans.load((await done(plans.list()))![0]!.id)))!
const factorsOf = (plan: plans.AppFactorPlantDetail) =>
  plan.infoAppFmFactorPlanDetailList!.map(item => item.factorId)

/** A setting whose balance point lies `percent` above the latest value. */
async function above(factorId: Id, percent: number, level: number, isReverse = false) {
  const balancePointValue = (await readFactor(factorId)).latestRecordValue! * (1 + percent / 100)
  return { factorId, balancePointValue, defaultWeightLevel: level * 10, isReverse }
}

const save = (planName: string, list: Partial<plans.NeedConfigFactor>[], key?: plans.PlanKey) =>
  plans.save({
    id: key?.id ?? '',
    version: key?.version ?? '',
    planName,
    infoFmFactorPlanDetailSaveList: list,
  })

it('tells one story in a factor’s figures, chart and history, and in the app’s preview', async () => {
  startSandbox(SHEN)
  for (const { id } of library) {
    const factor = await readFactor(id)
    const values = (await done(factors.chart(id)))!.yaxis!.map(Number)
    const [newest] = (await done(factors.history({ id })))!.list
    expect(newest).toEqual({
      marketDate: factor.latestMarketDate,
      recordValueDesc: factor.latestRecordValueDesc,
    })
    expect(values.at(-1)).toBe(factor.latestRecordValue)
    expect(Math.min(...values, factor.balancePointValue!)).toBeGreaterThan(factor.valueMin)
    expect(Math.max(...values, factor.balancePointValue!)).toBeLessThanOrEqual(
      readDisplayNumber(factor.valueMaxDesc),
    )
    expect(
      previewReading(
        factor.latestRecordValue!,
        factor.balancePointValue!,
        factor.defaultPupilDirection,
        false,
      ),
    ).toEqual({
      direction: factor.isPupilDirection,
      word: factor.isPupilDirectionDesc,
      coefficient: factor.pupilDirectionCoefficientDesc,
    })
  }
})

it('says on a factor’s card that the user’s limit is reached', async () => {
  const { actAs } = startSandbox(SHEN)
  const limits = { valueMax: 1, isValueMaxActive: true, valueMin: 1, isValueMinActive: true }
  await done(reminders[RemindKind.factor].save({ factorId: DOLLAR, ...limits }))
  expect(await readFactor(DOLLAR)).toMatchObject({
    remindDescription: '已涨至1.00',
    remindConfigId: expect.any(String),
  })
  actAs(LIN)
  expect(await readFactor(DOLLAR)).toMatchObject({ remindDescription: '', remindConfigId: null })
})

it('weighs a plan’s factors into its result', async () => {
  startSandbox(LIN)
  async function calculate(factorComputeMode = 10) {
    const answer = await done(plans.calculate({ factorComputeMode, plantId: (await readFirstPlan()).id }))
    return `${answer!.pupilDirectionDesc}${answer!.result}`
  }

  await done(save('牛腱', [await above(EXPORTS, 10, 3), await above(DOLLAR, 20, 1)]))
  expect(await calculate()).toBe('看多2.5000%')
  await done(save('牛腱', [await above(DOLLAR, 20, 5)], await readFirstPlan()))
  expect(await calculate()).toBe('看空8.7500%')
  await done(save('牛腱', [await above(DOLLAR, 20, 5, true)], await readFirstPlan()))
  expect(await calculate()).toBe('看多16.2500%')
  expect(new Set([await calculate(10), await calculate(20), await calculate(30)]).size).toBe(3)
})

it('keeps a plan from other users, stale versions, and a removal that names no factor', async () => {
  const { actAs } = startSandbox(SHEN)
  await done(save('牛腱', [await above(EXPORTS, 10, 3), await above(DOLLAR, 20, 1)]))
  const stale = await readFirstPlan()
  for (const missing of [undefined, null, ''])
    expect((await plans.removeFactor(stale, missing)).code).not.toBe(200)
  await done(plans.removeFactor(stale, DOLLAR))
  const plan = await readFirstPlan()
  expect(factorsOf(plan)).toEqual([EXPORTS])
  expect((await plans.removePlan(stale)).message).toBe('数据已被他人修改，请刷新后重试')
  expect((await plans.removeFactor(plan, EXPORTS)).message).toBe('因子数不能为0')
  expect((await plans.copyDemo('牛腱')).message).toBe('该方案名称已存在')

  actAs(LIN)
  const demo = await readFirstPlan()
  expect(demo.planName).toBe(plans.DEMO_PLAN_NAME)
  for (const refused of [plans.load(plan.id), plans.removePlan(plan), plans.removePlan(demo)])
    expect((await refused).message).toBe('记录不存在或已被删除')
})
