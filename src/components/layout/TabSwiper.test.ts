import { expect, it } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import TabSwiper from './TabSwiper.vue'

it('a swipe shows the next pane under the finger, and none that stays out of sight', async () => {
  const root = document.createElement('div')
  createApp(() =>
    h(TabSwiper, { count: 3 }, { default: ({ index }: { index: number }) => `第${index}页` }),
  ).mount(root)
  const touch = (type: string, clientX: number) =>
    root.firstElementChild!.dispatchEvent(
      Object.assign(new Event(type), { touches: [{ clientX, clientY: 0 }] }),
    )
  expect(root.textContent).toBe('第0页')
  touch('touchstart', 300)
  touch('touchmove', 250)
  await nextTick()
  expect(root.textContent).toBe('第0页第1页')
})
