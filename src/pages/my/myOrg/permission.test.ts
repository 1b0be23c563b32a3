import { expect, it } from 'vitest'
import { openApp } from '@/pages/testing'
import { navigateTo } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import { useMenu } from '@/store/modules/menu'
import './permission.vue'

const SELLER = '20002'

it('whoever saves his own role has its rights at once', async () => {
  const { state, tap } = await openApp(SELLER, '/pages/information/archives/index')
  const role = state.uac.companies[0]!.roles.find(({ memberIds }) => memberIds.includes(SELLER))!
  role.actionIds.push('uac:action:save')
  const { id: roleId, roleName, roleCode } = role
  await navigateTo(buildRoute('/pages/my/myOrg/permission', { roleId, roleName, roleCode }))
  await tap('保存修改')
  await expect.poll(() => useMenu().permissionList).toContain('uac:action:save')
})
