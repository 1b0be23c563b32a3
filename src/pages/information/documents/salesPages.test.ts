import { expect, it } from 'vitest'
import type { FuturesSale } from '@/api/erp/futuresSale'
import { futuresSalePage } from './salesPages'

it.each([
  [10, null, '删除 修改'],
  [20, null, '强制删除 强制修改 补充修改 结算'],
  [20, '60', '强制删除 强制修改 补充修改 结算'],
  [20, 70, '强制删除 强制修改 结算'],
  [30, 80, '退货 (强制删除) (强制修改)'],
])('a futures sale of status %s at stage %s offers %s', (salesOrderStatus, stageType, offered) => {
  const actions = futuresSalePage.actionsOf({ id: '9', salesOrderStatus, stageType } as FuturesSale & {
    id: string
  })
  expect(actions.map(({ name, isFurther }) => (isFurther ? `(${name})` : name)).join(' ')).toBe(offered)
})
