import { expect, it } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import type { AppFactorCalculateResult } from '@/api/info/factorPlans'
import { heldGateway, onPage, settled } from '../../../../testing/page'
import { usePlans } from './usePlans'

it('a slow result never stands under the name of another mode', async () => {
  const { asked, request } = heldGateway<AppFactorCalculateResult>()
  const answers: [RegExp, unknown][] = [
    [/PlanList/, [{ id: 1, planName: '演示' }]],
    [/PlanDetail/, { id: 1, planName: '演示', infoAppFmFactorPlanDetailList: [] }],
    [/./, [10, 20].map(dictKey => ({ dictKey, dictValue: `${dictKey}` }))],
  ]
  setTransport(({ path }) =>
    path.endsWith('Calculate')
      ? request()
      : Promise.resolve(acceptedWith(answers.find(([pattern]) => pattern.test(path))![1])),
  )
  const [plans] = onPage(() => usePlans(() => true))
  await plans.reload()
  const result = (pupilDirectionDesc: string) => ({ pupilDirectionDesc, result: 1 })

  void plans.calculate(0)
  void plans.calculate(1)
  await asked[0]!.accept(result('做多'))
  expect([plans.result.value, plans.isCalculating.value]).toEqual([undefined, true])
  await asked[1]!.accept(result('做空'))
  expect(plans.result.value).toMatchObject(result('做空'))

  void plans.calculate(0)
  await settled()
  expect(plans.result.value).toBeUndefined()
})
