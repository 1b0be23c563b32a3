import { computed, ref, shallowRef } from 'vue'
import { entries, type DictEntry } from '@/api/dictionaries'
import { isSameId, type Id } from '@/api/envelope'
import * as api from '@/api/info/factorPlans'
import { showToast } from '@/shell/feedback'
import { createLatest } from '@/utils/latest'

/** The user's plans, the one that is shown, and its result. */
export function usePlans() {
  const plans = shallowRef<api.FactorPlanSummary[]>([])
  const plan = shallowRef<api.AppFactorPlantDetail>()
  const items = computed(() => plan.value?.infoAppFmFactorPlanDetailList ?? [])
  const isEditing = ref(false)
  const modes = shallowRef<DictEntry[]>([{ dictKey: 10, dictValue: '加权平均' }])
  const modeIndex = ref(0)
  const result = shallowRef<api.AppFactorCalculateResult>()
  const [latestList, latestPlan, latestResult] = [createLatest(), createLatest(), createLatest()]

  const waits = ref(0)
  async function wait(work: () => Promise<unknown>) {
    waits.value++
    await work().finally(() => waits.value--)
  }

  /** Also one that is still on its way. */
  function clearResult() {
    latestResult.cancel()
    result.value = undefined
  }

  function leavePlan() {
    isEditing.value = false
    clearResult()
  }

  async function loadModes() {
    const { result: list } = await entries.info({ key: 'factor_compute_mode' })
    if (list?.length) modes.value = list
  }

  /** When it can't be read, the one before stays. */
  async function showPlan(id: Id) {
    const isLatest = latestPlan.start()
    const { code, result: detail } = await api.load(id)
    if (!isLatest()) return
    if (code === 200 && detail) plan.value = detail
    else showToast('获取因子方案详情失败')
  }

  /** Reads the list, and shows the plan of `id` or the first. */
  async function loadPlans(id?: Id) {
    const isLatest = latestList.start()
    const { code, result: list } = await api.list()
    if (!isLatest()) return
    if (code === 200) plans.value = list ?? []
    const shownId = id ?? plans.value[0]?.id
    if (shownId === undefined) plan.value = undefined
    else await showPlan(shownId)
  }

  function reload() {
    leavePlan()
    modeIndex.value = 0
    plans.value = []
    plan.value = undefined
    void loadModes()
    return wait(loadPlans)
  }

  /** A pull is also the way to try again after a first load that failed. */
  const refresh = () => (plan.value ? showPlan(plan.value.id) : loadPlans())

  function choosePlan(index: number) {
    leavePlan()
    return wait(() => showPlan(plans.value[index]!.id))
  }

  async function calculate(index = modeIndex.value) {
    // The result of another mode must not stand beside this one's name.
    if (index !== modeIndex.value) clearResult()
    modeIndex.value = index
    if (isEditing.value) return showToast('请完成编辑后计算')
    const isLatest = latestResult.start()
    const answer = await api.calculate({
      factorComputeMode: modes.value[index]!.dictKey,
      plantId: plan.value?.id,
    })
    if (!isLatest()) return
    if (answer.result) result.value = answer.result
    else showToast('计算失败')
  }

  async function removeFactor(from: api.PlanKey, { factorId }: api.PlanFactorItem) {
    if (items.value.length === 1) return showToast('因子数不能为0')
    await wait(async () => {
      const { code } = await api.removeFactor(from, factorId)
      if (code !== 200) return showToast(code)
      clearResult()
      await showPlan(from.id)
    })
  }

  const removePlan = (key: api.PlanKey) =>
    wait(async () => {
      const { code } = await api.removePlan(key)
      if (code === 200) {
        plans.value = plans.value.filter(({ id }) => !isSameId(id, key.id))
        plan.value = undefined
      } else showToast(code)
      leavePlan()
      await loadPlans()
    })

  const copyDemo = (name: string) =>
    wait(async () => {
      const { code, result: id } = await api.copyDemo(name)
      if (code !== 200 || !id) return showToast('复制失败')
      leavePlan()
      await loadPlans(id)
    })

  const isWaiting = computed(() => waits.value > 0)
  const state = { plans, plan, items, isEditing, isWaiting, modes, modeIndex, result }
  return { ...state, reload, refresh, choosePlan, calculate, removeFactor, removePlan, copyDemo }
}
