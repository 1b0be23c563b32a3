/** Users' plans, and the demo plan that all of them see. */
import { isSameId, type Id } from '../../src/api/envelope.ts'
import * as api from '../../src/api/info/factorPlans.ts'
import { pageOf } from '../http.ts'
import { claimEntry, demandText, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { defaultSetting, demandFactor, readingOf, weigh } from './factorReadings.ts'
import { factors, type Factor } from './sample/factors.ts'
import { latestOf, showValue } from './series.ts'
import { createStored, type Plan, type Setting } from './state.ts'

const demoWeights = { 3001: 4, 3003: 2, 2001: 5, 2003: 4, 1002: 3, 1003: 2 }
const demoPlan: Plan = {
  id: '1',
  version: 1,
  createdAt: 0,
  updatedAt: 0,
  userId: '',
  planName: api.DEMO_PLAN_NAME,
  settings: Object.entries(demoWeights).map(([id, level]) => ({
    ...defaultSetting(demandFactor(id)),
    level,
  })),
}

const ownPlans = ({ state, userId }: UserContext) => state.info.plans.filter(plan => plan.userId === userId)
const plansOf = (context: UserContext) => [...ownPlans(context), demoPlan]

export const findSetting = (context: UserContext, planId: Id, factorId: Id | undefined) =>
  findEntry(plansOf(context), planId).settings.find(setting => isSameId(setting.factorId, factorId))

export function describeValue({ factorName, measureUnit, series }: Factor, now: number) {
  const { value, adRatioDesc } = latestOf(series, now)
  return { factorName, measureUnit, latestRecordValueDesc: showValue(value), adRatioDesc }
}

function readSetting(sent: Partial<api.NeedConfigFactor>): Setting {
  const balance = Number(sent.balancePointValue ?? NaN)
  const level = Number(sent.defaultWeightLevel) / 10
  if (!(balance >= 0 && balance < Infinity)) throw new Refusal('请先配置平衡点')
  if (![1, 2, 3, 4, 5].includes(level)) throw new Refusal('请配置权重')
  return { factorId: demandFactor(sent.factorId).id, balance, level, isReverse: Boolean(sent.isReverse) }
}

/** Writes a new plan, or `old` anew. The plan that was saved last is the first of the list. */
function keepPlan(context: UserContext, name: unknown, settings: Setting[], old?: Plan) {
  const { state, userId, now } = context
  const planName = demandText(name, '请输入方案名称')
  if (plansOf(context).some(plan => plan !== old && plan.planName === planName))
    throw new Refusal('该方案名称已存在')
  if (!settings.length) throw new Refusal('因子数不能为0')
  const plan = { ...(old ?? createStored(state.info, now)), userId, planName, settings }
  if (old) touch(plan, now)
  state.info.plans = [plan, ...state.info.plans.filter(other => other !== old)]
  return plan
}

export function serveFactorPlans({ serve }: Router<UserContext>) {
  serve(api.list, context => plansOf(context).map(({ id, planName }) => ({ id, planName })))

  serve(api.load, (context, planId) => {
    const { id, planName, version, settings } = findEntry(plansOf(context), planId)
    const infoAppFmFactorPlanDetailList = settings.map(setting => ({
      id: `${id}-${setting.factorId}`,
      version,
      factorId: setting.factorId,
      ...describeValue(demandFactor(setting.factorId), context.now),
      ...readingOf(setting, context.now),
    }))
    return { id, planName, version, infoAppFmFactorPlanDetailList }
  })

  // A save never takes a factor out of a plan, so those that it holds are not offered to be unticked.
  serve(api.candidates, (context, { factorType, planId, ...page }) => {
    const entries = factors
      .filter(
        factor => factor.factorType === factorType && !(planId && findSetting(context, planId, factor.id)),
      )
      .map(factor => ({
        id: factor.id,
        factorId: factor.id,
        ...describeValue(factor, context.now),
        defaultWeightLevel: 0,
        isChecked: false,
      }))
    return pageOf(entries, page)
  })

  serve(api.coefficient, ({ now }, body) => {
    const reading = readingOf(readSetting(body), now)
    return {
      pupilDirection: reading.isPupilDirection,
      pupilDirectionDesc: reading.isPupilDirectionDesc,
      pupilDirectionCoefficientDesc: reading.pupilDirectionCoefficientDesc,
    }
  })

  serve(api.save, (context, { id, version, planName, infoFmFactorPlanDetailSaveList: sent = [] }) => {
    const old = id ? claimEntry(ownPlans(context), { id, version: Number(version) }) : undefined
    const settings = [...(old?.settings ?? []), ...sent.map(readSetting)]
    const byFactor = new Map(settings.map(setting => [setting.factorId, setting]))
    keepPlan(context, planName, [...byFactor.values()], old)
    return null
  })

  serve(api.copyDemo, (context, name) => keepPlan(context, name, structuredClone(demoPlan.settings)).id)

  serve(api.deletion, (context, body) => {
    const plan = claimEntry(ownPlans(context), body)
    if ('factorId' in body) {
      const { id } = demandFactor(body.factorId)
      const others = plan.settings.filter(({ factorId }) => factorId !== id)
      keepPlan(context, plan.planName, others, plan)
    } else removeEntry(context.state.info.plans, plan)
    return null
  })

  serve(api.calculate, (context, { plantId, factorComputeMode }) =>
    weigh(findEntry(plansOf(context), plantId).settings, factorComputeMode, context.now),
  )
}
