import { Stage, stageNames } from '@/api/erp/futures'

/** A futures sale follows its goods, not the payments for them. */
export const saleStages = (
  [Stage.signed, Stage.shipped, Stage.arrived, Stage.cleared, Stage.stored] as const
).map(state => ({ state, label: stageNames[state] }))
