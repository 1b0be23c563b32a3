import { expect, it } from 'vitest'
import { asksForFinal } from './finalAction'

it.each([
  [['强制删除', '强制删除后，原单据将无法恢复'], true],
  [['解散组织'], true],
  [['提示', '确定删除该话题吗？'], true],
  [['提示', '确认解散群组吗？'], true],
  [['提示', '删除后将移除该消息的聊天记录'], true],
  [['提示', '退出后不会删除任何历史数据'], false],
  [['无法删除', '须删除其他关联单据后，方可执行删除操作。'], false],
  [['对方已收到删除的消息'], false],
  [['红冲', '是否确认红冲？'], false],
  [[undefined, undefined], false],
])('%j asks for what can’t be undone: %j', (texts, isFinal) => {
  expect(asksForFinal(...texts)).toBe(isFinal)
})
