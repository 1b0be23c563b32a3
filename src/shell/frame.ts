/** What a screen may ask of the frame around it: the tab bar, the scroll position. */
import { inject, onScopeDispose, provide, shallowReactive, type InjectionKey } from 'vue'

const createFrame = () => ({
  tabBarHiders: shallowReactive(new Set<() => boolean>()),
  scrollHooks: new Set<(top: number) => unknown>(),
})

const FRAME: InjectionKey<ReturnType<typeof createFrame>> = Symbol('frame')

export function provideFrame() {
  const frame = createFrame()
  provide(FRAME, frame)
  return frame
}

function addWhileMounted<Hook>(hooks: Set<Hook> | undefined, hook: Hook) {
  hooks?.add(hook)
  onScopeDispose(() => hooks?.delete(hook))
}

/** The tab bar is away while `isHidden` answers true. */
export const hideTabBarWhile = (isHidden: () => boolean) =>
  addWhileMounted(inject(FRAME)?.tabBarHiders, isHidden)

/** The page as a whole was scrolled, to `top` pixels. */
export const onPageScroll = (hook: (top: number) => unknown) =>
  addWhileMounted(inject(FRAME)?.scrollHooks, hook)
