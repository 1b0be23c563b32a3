import { expect, it, onTestFinished } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import NumberRow from './NumberRow.vue'

it('who lets the gateway number a record gives up the number that he has typed', async () => {
  const model = reactive({ value: 'CK01' as string | null | undefined, isAutomatic: false })
  const app = createApp(() =>
    h(NumberRow, {
      ...model,
      label: '店仓编号',
      isNew: true,
      'onUpdate:value': value => void (model.value = value),
      'onUpdate:isAutomatic': isAutomatic => void (model.isAutomatic = isAutomatic),
    }),
  )
  const root = document.createElement('div')
  app.mount(root)
  onTestFinished(() => app.unmount())
  root.querySelector<HTMLElement>('[role=checkbox]')!.click()
  await nextTick()
  expect(model).toEqual({ value: null, isAutomatic: true })
})
