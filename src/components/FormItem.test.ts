import { expect, it } from 'vitest'
import { createApp, h, type Component } from 'vue'
import { onPage } from '@/hooks/testing'
import { PAGE } from '@/shell/page'
import FormItem from './FormItem.vue'

it.each([
  ['has a calendar', undefined, '请选择日期范围', true],
  ['or what its owner puts there', () => '全部时间', '全部时间', false],
])('a field for days %s', (_, slot, text, hasCalendar) => {
  const [, page] = onPage(() => undefined)
  const root = document.createElement('div')
  createApp(() => h(FormItem as Component, { type: 'daterange' }, slot))
    .provide(PAGE, page)
    .mount(root)
  expect(root.textContent).toContain(text)
  expect(Boolean(root.querySelector('.icon-riqixuanze'))).toBe(hasCalendar)
})
