import { expect, it } from 'vitest'
import type { TimMessage } from '@/plugins/im/types'
import { menuOf, menuTexts } from './menu'

const custom = (data: string, extension?: unknown) => ({
  elemType: 2,
  customElem: { customMsg: JSON.stringify({ data, extension }), extension: '' },
})
const call = JSON.stringify({ businessID: 'av_call', call_type: 1 })

it.each<[string, Partial<TimMessage>, string]>([
  ['a text', { elemType: 1 }, '复制 转发 删除 引用 多选'],
  ['an own text', { elemType: 1, isSelf: true }, '复制 转发 删除 引用 多选 撤回'],
  ['a picture', { elemType: 3 }, '转发 删除 引用 多选'],
  ['a voice note', { elemType: 4 }, '删除 引用 多选'],
  ['an own video', { elemType: 5, isSelf: true }, '撤回'],
  ['somebody’s video', { elemType: 5 }, ''],
  ['an own record', { elemType: 10, isSelf: true }, '撤回'],
  ['a group tip', { elemType: 9 }, ''],
  ['a user card', custom('usercard', '{}'), '转发 删除 多选'],
  ['a call', { ...custom(call), isSelf: true }, '删除'],
  ['a shared article', custom('news', {}), ''],
  ['a revoked text', { elemType: 1, status: 6 }, '删除'],
  ['a text that could not be sent', { elemType: 1, status: 3, isSelf: true }, '复制 删除'],
  ['a video that could not be sent', { elemType: 5, status: 3, isSelf: true }, '删除'],
  ['a card that could not be sent', { ...custom('news', {}), status: 3, isSelf: true }, '删除'],
])('%s offers %s', (_name, message, texts) => {
  const actions = menuOf({ status: 2, isSelf: false, ...message } as TimMessage)
  expect(actions.map(action => menuTexts[action]).join(' ')).toBe(texts)
})
