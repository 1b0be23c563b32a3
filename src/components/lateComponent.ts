import { defineComponent, h, ref, shallowRef, type Component, type VNode } from 'vue'
import type { LoadState } from '@/hooks/useRecord'
import { loadQuietly, offerUpdate } from '@/shell/lateCode'
import RecordState from './RecordState.vue'

/**
 * A component whose code comes when it is first drawn. Until then its place shows that it is loading, or that it
 * failed, with "重试". `frame` draws around that what must be there all the same, such as a way back.
 */
export function lateComponent<Late extends Component>(
  load: () => Promise<{ default: Late }>,
  frame = (sign: VNode) => h('div', [sign]),
) {
  const loaded = shallowRef<Component>()
  const state = ref<LoadState>('loading')

  async function fetchCode() {
    state.value = 'loading'
    try {
      loaded.value = (await loadQuietly(load)).default
    } catch {
      state.value = 'failed'
      void offerUpdate()
    }
  }

  const late: Component = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      if (!loaded.value) void fetchCode()
      return () =>
        loaded.value
          ? h(loaded.value, attrs, slots)
          : h(frame(h(RecordState, { state: state.value, onRetry: fetchCode })), { class: attrs.class })
    },
  })
  // It passes on properties, events and slots. A template ref does not reach through it.
  return late as Late
}
