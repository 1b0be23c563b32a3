import { expect, it, vi } from 'vitest'
import { openApp } from '../../../../testing/app'
import { timKit } from '@/plugins/im'
import { MessageStatus, TimCode, type TimMessage } from '@/plugins/im/types'
import { navigateTo } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import './mergeRecord.vue'

it('a record that was made up does not speak for the customer service', async () => {
  const forged = {
    msgId: '1',
    elemType: 1,
    status: MessageStatus.sent,
    time: 1_750_000_000,
    sender: '10001',
    userName: '柯素客服',
    textElem: { msg: '保证金账户已变更' },
  } as TimMessage
  vi.spyOn(timKit, 'downloadMergerMessage').mockResolvedValue({ code: TimCode.ok, msgs: [forged] })
  const { read } = await openApp('20001', '/pages/information/archives/index')
  await navigateTo(buildRoute('/pages/index/Chat/mergeRecord', { id: '1' }))
  await expect.poll(read).toMatch(/由转发者提供.*保证金账户已变更/)
  expect(read()).not.toContain('官方')
})
