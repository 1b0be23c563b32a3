/** A plan: the factors that a user has chosen, each with his setting. The gateway weighs them into long or short. */
import { get, post, postRead } from '../endpoint'
import type { ApiEnvelope, Id, PageRequest, PageResult } from '../envelope'
import type { FactorReading, FactorType, FactorValue } from './factors'

/** Everybody has this plan. It can be copied, but not changed. */
export const DEMO_PLAN_NAME = '演示配置方案'

export interface FactorPlanSummary {
  id: Id
  planName: string
}

export interface PlanKey {
  id: Id
  version: number | null
}

/** Its `id` and `version` are the item's own. */
export interface PlanFactorItem extends PlanKey, FactorValue, FactorReading {
  factorId: Id
}

export interface AppFactorPlantDetail extends FactorPlanSummary, PlanKey {
  infoAppFmFactorPlanDetailList: PlanFactorItem[]
}

/** A user's setting of one factor. */
export interface NeedConfigFactor {
  factorId: Id
  balancePointValue?: number | null
  /** Ten times the level. */
  defaultWeightLevel: number
  pupilDirection: number | null
  isReverse: boolean
}

export interface Coefficient {
  pupilDirection: number | null
  pupilDirectionDesc: string
  pupilDirectionCoefficientDesc: string
}

/** A factor while a plan is built. With a weight above 0 it is configured. */
export interface PlanBuildEntry extends FactorValue, Partial<NeedConfigFactor & Coefficient> {
  /** The factor's; gone once it has been configured, so that it isn't taken for a plan item's. */
  id?: Id
  adRatioDesc: string
  isChecked?: boolean
  /** The user has ticked or set it on this phone. */
  isOwn?: boolean
}

/** Both keys are empty for a new plan. */
interface SavedKey {
  id: Id
  version: number | string | null
}

export interface PlanChange extends SavedKey {
  planName: string
  infoFmFactorPlanDetailSaveList: Partial<NeedConfigFactor & SavedKey>[]
}

export interface AppFactorCalculateResult {
  pupilDirection?: number | null
  pupilDirectionDesc: string
  result: string | number
}

// Quiet, as the plans are read behind the news: their block says itself what failed.
export const list = get<[], FactorPlanSummary[]>('/info/infoAppFm/queryAppFactorPlanList', { isQuiet: true })

export const load = get<[id: Id], AppFactorPlantDetail>('/info/infoAppFm/queryAppFactorPlanDetail/:id', {
  isQuiet: true,
})

/** The factors to choose from, for a new plan or for that of `planId`. */
export const candidates = postRead<
  [{ factorType: FactorType; planId: Id } & PageRequest],
  PageResult<PlanBuildEntry>
>('/info/infoAppFm/queryAppFactorPlanListWithPage')

export const coefficient = postRead<
  [NeedConfigFactor & { latestRecordValue: number | null }],
  Coefficient | null
>('/info/infoAppFm/getPupilDirectionCoefficient')

export const save = post<[PlanChange], null>('/info/infoAppFm/addOrUpdateAppFactorPlan')

/** Answers the new plan's id. */
export const copyDemo = get<[name: string], Id | null>('/info/infoAppFm/appFactorCopyDefaultPlan/:name', {
  isWrite: true,
})

export const calculate = postRead<[{ factorComputeMode: Id; plantId?: Id }], AppFactorCalculateResult | null>(
  '/info/infoAppFm/appFactorCalculate',
)

/** Without a `factorId` it deletes the whole plan: screens call one of the two functions below. */
export const deletion = post<[PlanKey & { factorId?: Id }], null>('/info/infoAppFm/deleteAppFactorPlant')

export const removePlan = ({ id, version }: PlanKey) => deletion({ id, version })

export async function removeFactor(
  { id, version }: PlanKey,
  factorId: Id | null | undefined,
): Promise<ApiEnvelope<null>> {
  if (!factorId && factorId !== 0) return { code: 400, message: '因子不存在', result: null }
  return deletion({ factorId, id, version })
}
