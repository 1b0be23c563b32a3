import { expect, it, vi } from 'vitest'
import { loginAfter } from '@/api/uac/user'
import { followGroup, getUserInfo } from '@/pages/login/utils/login'
import { openApp } from '../../../../testing/app'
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

it('a slow answer does not bring back the rights of before', async () => {
  const { state } = await openApp(SELLER, '/pages/information/archives/index')
  const role = state.uac.companies[0]!.roles.find(({ memberIds }) => memberIds.includes(SELLER))!
  const { fetch } = globalThis
  const answers: (() => void)[] = []
  vi.stubGlobal('fetch', async (url: URL, options: object) => {
    const answer = await fetch(url, options)
    if (url.pathname === loginAfter.declaration.path) await new Promise<void>(go => answers.push(go))
    return answer
  })
  const before = getUserInfo()
  await expect.poll(() => answers).toHaveLength(1)
  role.actionIds = []
  const now = getUserInfo()
  await expect.poll(() => answers).toHaveLength(2)
  answers[1]!()
  await now
  answers[0]!()
  await before
  expect(useMenu().permissionList).toEqual([])
})

it('without a tree nothing is saved: it would take all rights away', async () => {
  const { read } = await openApp(SELLER, '/pages/information/archives/index')
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (url: URL, options: object) =>
    /TreeByRoleId/.test(url.pathname)
      ? Response.json({ code: 200, message: '', result: { authTree: [] } })
      : fetch(url, options),
  )
  await navigateTo(buildRoute('/pages/my/myOrg/permission', { roleId: '1', roleName: '销售', roleCode: '' }))
  await expect.poll(() => document.querySelectorAll('.page--top .editor__cards')).toHaveLength(2)
  expect(read()).not.toContain('保存修改')
})

it('whoever an administrator has moved to another company gets its rights', async () => {
  await openApp(SELLER, '/pages/information/archives/index')
  const fetch = vi.fn(globalThis.fetch)
  vi.stubGlobal('fetch', fetch)
  const countLoads = async (groupId: string) => {
    await followGroup({ groupId })
    return fetch.mock.calls.filter(([url]) => (url as URL).pathname === loginAfter.declaration.path).length
  }
  expect([await countLoads('601'), await countLoads('602')]).toEqual([0, 1])
})
