import { expect, it } from 'vitest'
import { actionsOf } from '../financial/actions'
import { collection } from '../financial/kinds'
import { contractPage } from '../stock/fetures/contractPage'
import type { Action } from './actions'
import { futuresSalePage } from './salesPages'

const sale = (salesOrderStatus: number, stageType: number | string | null) =>
  futuresSalePage.actionsOf({ id: '9', salesOrderStatus, stageType } as never)
const contract = (purchaseOrderStatus: number, stageType: number) =>
  contractPage.actionsOf({ id: '9', purchaseOrderStatus, stageType } as never)
const collected = (settlementStatus: number) => actionsOf(collection, { id: '9', settlementStatus } as never)

it.each<[string, Action[], string]>([
  ['the draft of a futures sale', sale(10, null), '删除 修改'],
  ['a futures sale without a stage', sale(20, null), '强制删除 强制修改 补充修改 结算'],
  ['a futures sale in port', sale(20, '60'), '强制删除 强制修改 补充修改 结算'],
  ['a futures sale at customs', sale(20, 70), '强制删除 强制修改 结算'],
  ['a paid futures sale in the store', sale(30, 80), '退货 (强制删除) (强制修改)'],
  ['a contract at customs', contract(20, 70), '补充修改 状态修改 结算 (强制删除) (强制修改) (复制单据)'],
  ['a paid contract in the store', contract(30, 80), '退货 状态修改 (强制删除) (强制修改) (复制单据)'],
  ['the draft of a collection', collected(10), '删除 修改'],
  ['a collection', collected(20), '强制修改 强制删除 红冲'],
  ['a reversed collection', collected(30), '强制删除'],
])('%s can be changed by what still makes sense', (_, actions, offered) =>
  expect(actions.map(({ name, isFurther }) => (isFurther ? `(${name})` : name)).join(' ')).toBe(offered),
)
