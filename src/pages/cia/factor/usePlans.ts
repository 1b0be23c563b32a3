import { computed, ref, shallowRef } from 'vue'
import { entries, type DictEntry } from '@/api/dictionaries'
import { isAccepted, isSameId, type Id } from '@/api/envelope'
import * as api from '@/api/info/factorPlans'
import type { LoadState } from '@/hooks/loadState'
import { useSubmit } from '@/hooks/useSubmit'
import { showToast } from '@/shell/feedback'
import { createLatest } from '@/utils/latest'
import { accepted, withReason } from '@/utils/refusals'
import { withCodeAsMessage } from './plans'

/** The user's plans, the one that is shown, and its result. They load behind the news, and toast only while `isShown`. */
export function usePlans(isShown: () => boolean) {
  const { run, send } = useSubmit()
  const tell = (text: string) => isShown() && showToast(text)

  /** How the list and the plan that it leads to have loaded. */
  const state = ref<LoadState>('loading')
  const plans = shallowRef<api.FactorPlanSummary[]>([])
  const plan = shallowRef<api.AppFactorPlantDetail>()
  const items = computed(() => plan.value?.infoAppFmFactorPlanDetailList ?? [])
  const isEditing = ref(false)
  const modes = shallowRef<DictEntry[]>([{ dictKey: 10, dictValue: '加权平均' }])
  const modeIndex = ref(0)
  const result = shallowRef<api.AppFactorCalculateResult>()
  const isCalculating = ref(false)
  const [latestList, latestPlan, latestResult] = [createLatest(), createLatest(), createLatest()]

  const waits = ref(0)
  async function wait(work: () => Promise<unknown>) {
    waits.value++
    await work().finally(() => waits.value--)
  }

  /** Drops the result, also one that is still on its way. */
  function clearResult() {
    latestResult.cancel()
    isCalculating.value = false
    result.value = undefined
  }

  function leavePlan() {
    isEditing.value = false
    clearResult()
  }

  async function loadModes() {
    const answer = await accepted(entries.info({ key: 'factor_compute_mode' }), { isSilent: true })
    if (answer?.result?.length) modes.value = answer.result
  }

  /** When it can't be read, the one before stays. */
  async function showPlan(id: Id) {
    const isLatest = latestPlan.start()
    const answer = await accepted(api.load(id), { isSilent: true })
    if (!isLatest()) return
    if (answer) plan.value = answer.result
    else tell('获取因子方案详情失败')
  }

  /** Reads the list, and shows the plan of `id` or the first. */
  async function loadPlans(id?: Id) {
    const isLatest = latestList.start()
    state.value = 'loading'
    const answer = await accepted(api.list(), { isSilent: true })
    if (!isLatest()) return
    if (answer) plans.value = answer.result
    const shownId = id ?? plans.value[0]?.id
    if (shownId === undefined) plan.value = undefined
    else await showPlan(shownId)
    if (isLatest()) state.value = answer && (plan.value || shownId === undefined) ? 'ready' : 'failed'
  }

  function reload() {
    leavePlan()
    modeIndex.value = 0
    plans.value = []
    plan.value = undefined
    void loadModes()
    return wait(loadPlans)
  }

  const retry = () => wait(() => loadPlans(plan.value?.id))
  const refresh = () => (plan.value && state.value === 'ready' ? showPlan(plan.value.id) : retry())

  function choosePlan(index: number) {
    leavePlan()
    const { id } = plans.value[index]!
    return wait(() => (state.value === 'failed' ? loadPlans(id) : showPlan(id)))
  }

  async function calculate(index = modeIndex.value) {
    // The result of another mode must not stand beside this one's name.
    if (index !== modeIndex.value) clearResult()
    modeIndex.value = index
    if (isEditing.value) return showToast('请完成编辑后计算')
    const isLatest = latestResult.start()
    const request = { factorComputeMode: modes.value[index]!.dictKey, plantId: plan.value?.id }
    isCalculating.value = true
    const answer = await api.calculate(request).finally(() => isLatest() && (isCalculating.value = false))
    if (!isLatest()) return
    if (isAccepted(answer) && answer.result) result.value = answer.result
    else tell('计算失败')
  }

  async function removeFactor(from: api.PlanKey, { factorId }: api.PlanFactorItem) {
    if (items.value.length === 1) return showToast('因子数不能为0')
    function showRest() {
      clearResult()
      return wait(() => showPlan(from.id))
    }
    if (await send(() => withCodeAsMessage(api.removeFactor(from, factorId)), { readAgain: showRest }))
      await showRest()
  }

  async function removePlan(key: api.PlanKey) {
    if (await send(() => withCodeAsMessage(api.removePlan(key)))) {
      plans.value = plans.value.filter(({ id }) => !isSameId(id, key.id))
      plan.value = undefined
    }
    leavePlan()
    await wait(loadPlans)
  }

  const copyDemo = (name: string) =>
    run(async () => {
      const answer = await send(() => withReason(api.copyDemo(name), '复制失败'), {
        creates: true,
        readAgain: retry,
      })
      if (!answer) return
      if (!answer.result) return showToast('复制失败')
      leavePlan()
      await wait(() => loadPlans(answer.result!))
    })

  const isWaiting = computed(() => waits.value > 0)
  const shown = { state, plans, plan, items, isEditing, isWaiting, isCalculating, modes, modeIndex, result }
  return { ...shown, reload, retry, refresh, choosePlan, calculate, removeFactor, removePlan, copyDemo }
}
