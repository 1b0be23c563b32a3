import { stageNames } from '@/api/erp/futures'

/** A futures sale follows its goods, not the payments for them. */
export const saleStages = ([10, 40, 60, 70, 80] as const).map(state => ({ state, label: stageNames[state] }))
