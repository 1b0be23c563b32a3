/** What the screens of plans share. */
import type { ApiEnvelope } from '@/api/envelope'
import { DEMO_PLAN_NAME, load, type AppFactorPlantDetail } from '@/api/info/factorPlans'
import { accepted } from '@/utils/refusals'

/** A plan in a route; empty for a new one. */
export const toPlanQuery = (plan?: AppFactorPlantDetail) => ({
  appFactorPlantListCheckedId: String(plan?.id ?? ''),
  appFactorPlantListCheckedPlanName: plan?.planName ?? '',
  appFactorPlantListCheckedVersion: String(plan?.version ?? ''),
})
export type PlanQuery = ReturnType<typeof toPlanQuery>

/** The plan of a route, as a save names it. */
export const readPlanQuery = (query: Partial<PlanQuery>) => ({
  id: query.appFactorPlantListCheckedId ?? '',
  planName: query.appFactorPlantListCheckedPlanName ?? '',
  version: query.appFactorPlantListCheckedVersion ?? '',
})

/** After a refusal: the plan may have been changed on another phone, and the next try goes on top of that. */
export async function renewVersion(plan: Pick<ReturnType<typeof readPlanQuery>, 'id' | 'version'>) {
  const answer = plan.id && (await accepted(load(plan.id), { isSilent: true }))
  if (!answer) return
  plan.version = String(answer.result.version ?? '')
  return answer.result
}

/** Why a trimmed name won't do. */
export function findNameFault(name: string, takenNames: string[] = []) {
  if (!name) return '请输入方案名称'
  if (name === DEMO_PLAN_NAME) return '请先修改方案名称'
  if (takenNames.includes(name)) return '该方案名称已存在'
}

/** A copy's name travels in the path, where dots alone can't stand. */
export const findCopyNameFault = (name: string) =>
  /^\.+$/.test(name) ? '请先修改方案名称' : findNameFault(name)

/** These screens tell of a refusal by its number. */
export async function withCodeAsMessage<Result>(request: Promise<ApiEnvelope<Result>>) {
  const answer = await request
  return { ...answer, message: String(answer.code) }
}
