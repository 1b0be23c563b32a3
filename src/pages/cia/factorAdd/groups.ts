import type { PlanBuildEntry } from '@/api/info/factorPlans'
import { FactorKind, type FactorType } from '@/api/info/factors'
import { useCiafactor } from '@/store/modules/ciafactor'

/** A kind of factors on the building page, with its list in the store. */
export interface Group {
  factorType: FactorType
  name: string
  icon: string
  read: () => PlanBuildEntry[]
  write: (list: PlanBuildEntry[]) => void
}

export const groups: Group[] = [
  {
    factorType: FactorKind.macro,
    name: '宏观因子',
    icon: '/static/icon/cia/factor/factor_hg.png',
    read: () => useCiafactor().initHgFactorPlanList,
    write: list => useCiafactor().SET_INITHGFACTORPLANLIST(list),
  },
  {
    factorType: FactorKind.supply,
    name: '供给因子',
    icon: '/static/icon/cia/factor/factor_gj.png',
    read: () => useCiafactor().initGjFactorPlanList,
    write: list => useCiafactor().SET_INITGJFACTORPLANLIST(list),
  },
  {
    factorType: FactorKind.demand,
    name: '需求因子',
    icon: '/static/icon/cia/factor/factor_xq.png',
    read: () => useCiafactor().initXqFactorPlanList,
    write: list => useCiafactor().SET_INITXQFACTORPLANLIST(list),
  },
]
