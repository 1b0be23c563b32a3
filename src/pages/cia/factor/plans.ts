/** What the screens of plans share. */
import type { ApiEnvelope } from '@/api/envelope'
import { DEMO_PLAN_NAME, type AppFactorPlantDetail } from '@/api/info/factorPlans'

/** A plan in a route; empty for a new one. */
export const toPlanQuery = (plan?: AppFactorPlantDetail) => ({
  appFactorPlantListCheckedId: String(plan?.id ?? ''),
  appFactorPlantListCheckedPlanName: plan?.planName ?? '',
})
export type PlanQuery = ReturnType<typeof toPlanQuery>

/** The plan of a route. Its version may have changed since: who saves it reads that anew. */
export const readPlanQuery = (query: Partial<PlanQuery>) => ({
  id: query.appFactorPlantListCheckedId ?? '',
  planName: query.appFactorPlantListCheckedPlanName ?? '',
})

/** Why a trimmed name won't do. */
export function findNameFault(name: string, takenNames: string[] = []) {
  if (!name) return '请输入方案名称'
  if (name === DEMO_PLAN_NAME) return '请先修改方案名称'
  if (takenNames.includes(name)) return '该方案名称已存在'
}

/** A copy's name travels in the path, where dots alone can't stand. */
export const findCopyNameFault = (name: string) =>
  /^\.+$/.test(name) ? '请先修改方案名称' : findNameFault(name)

/** These screens tell of a refusal by its number; a question says more. */
export async function withCodeAsMessage<Result>(request: Promise<ApiEnvelope<Result>>) {
  const answer = await request
  return { ...answer, message: String(answer.code), reason: answer.message }
}
