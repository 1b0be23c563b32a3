import { expect, it } from 'vitest'
import { createApp, h, nextTick, ref, type Component } from 'vue'
import { heldGateway, noticeText, onPage, settled } from '../../../testing/page'
import { useForm, type Form } from '@/hooks/useForm'
import { PAGE } from '@/shell/page'
import FormItem from './FormItem.vue'
import FormRow from './FormRow.vue'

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

it.each([
  ['a new one is not saved with it', undefined, '海港冷链食品公司', 0],
  ['nor one into which it was pasted', '海港', '海港冷链食品公司', 0],
  ['but one that came with it is', '海港冷链食品公司', '海港冷链食品公司', 1],
])('a form shows a text whole that is too long: %s', async (_, loaded, typed, saveCount) => {
  const { asked, request } = heldGateway<{ name: string }>()
  const [, page] = onPage(() => undefined)
  const root = document.createElement('div')
  let form!: Form<{ name: string }, { name: string }>
  const setup = () => {
    const load = loaded === undefined ? undefined : request
    form = useForm({ create: () => ({ name: '' }), load, save: request })
    return () =>
      form.state === 'ready' &&
      h(FormItem as Component, {
        maxlength: 4,
        value: form.data.name,
        onInput: (name: string) => (form.data.name = name),
      })
  }
  createApp({ setup }).provide(PAGE, page).mount(root)
  if (loaded !== undefined) await asked.shift()!.accept({ name: loaded })
  await settled()
  const field = root.querySelector('input')!
  field.value = typed
  field.dispatchEvent(new Event('input'))
  await settled()
  void form.submit()
  await settled()
  expect([field.value, asked.length]).toEqual([typed, saveCount])
  if (!saveCount) expect(noticeText()).toContain('最多4个字')
})

it('an amount reads as everywhere until somebody types in it, which a tap on its label begins', async () => {
  const [, page] = onPage(() => undefined)
  const root = document.body.appendChild(document.createElement('div'))
  const amount = h(FormItem as Component, { type: 'digit', value: 333142.5 })
  createApp(() => h(FormRow, { label: '收款金额(￥)' }, () => amount))
    .provide(PAGE, page)
    .mount(root)
  const field = root.querySelector('input')!
  expect(field.value).toBe('333,142.50')
  root.querySelector<HTMLElement>('.form-row__label')!.click()
  await nextTick()
  expect([document.activeElement, field.value]).toEqual([field, '333142.5'])

  // The field moves away from under the thumb: no click comes.
  field.blur()
  await nextTick()
  field.dispatchEvent(new MouseEvent('mousedown'))
  field.focus()
  field.value = '5'
  field.dispatchEvent(new Event('input'))
  await nextTick()
  expect(field.value).toBe('5')
})

it('a field that Safari resets, when it gives a page back, keeps what was typed', async () => {
  const [, page] = onPage(() => undefined)
  const root = document.createElement('form')
  const value = ref('')
  createApp(() =>
    h(FormItem as Component, { value: value.value, onInput: (text: string) => (value.value = text) }),
  )
    .provide(PAGE, page)
    .mount(root)
  const field = root.querySelector('input')!
  field.value = '海港冷链'
  field.dispatchEvent(new Event('input'))
  await nextTick()
  root.reset()
  expect(field.value).toBe('海港冷链')
})
