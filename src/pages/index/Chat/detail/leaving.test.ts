import { expect, it } from 'vitest'
import { openApp } from '../../../../../testing/app'
import { ConversationType, GroupRole } from '@/plugins/im/types'
import { navigateTo } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import './index.vue'

const OWNER = '20002'
const groupId = '5YSTHXTAB'

it('an owner who leaves hands the group over, and dismisses it for nobody', async () => {
  const { state, tap } = await openApp(OWNER, '/pages/information/archives/index')
  const group = state.im.groups.get(groupId)!
  const others = [...group.members.keys()].filter(userId => userId !== OWNER)
  await navigateTo(
    buildRoute('/pages/index/Chat/detail/index', {
      type: ConversationType.group,
      groupId,
      conversationId: `group_${groupId}`,
    }),
  )
  await tap('删除并退出')
  await tap('确定')
  await expect.poll(() => [...group.members.keys()]).toEqual(others)
  expect(group.isDissolved).toBe(false)
  expect([...group.members.values()].filter(({ role }) => role === GroupRole.owner)).toHaveLength(1)
})
