import { expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import ProfileRows from './ProfileRows.vue'
import UserActions from './UserActions.vue'

vi.mock('@/plugins/calling', () => ({ TrtCall: undefined }))

test('where the deployment has no calls, a friend is offered none', () => {
  const place = document.createElement('div')
  const profile = { isShowMobile: true, mobileNo: '13800000002' }
  const app = createApp(UserActions, { userId: '20002', profile, isFriend: true })
  app.mount(place)
  expect([...place.querySelectorAll('button')].map(({ textContent }) => textContent)).toEqual([
    '消息',
    '电话',
  ])
  app.unmount()
})

test('a number that its owner hides is not shown, whatever the gateway sends', () => {
  const place = document.createElement('div')
  const profile = { isShowMobile: false, mobileNo: '13800000002' }
  const app = createApp(() => [
    h(ProfileRows, { profile }),
    h(UserActions, { userId: '2', profile, isFriend: true }),
  ])
  app.mount(place)
  expect(place.textContent).toContain('手机号')
  expect(place.textContent).not.toMatch(/1380|电话/)
  app.unmount()
})
