import { defineComponent, h, ref, shallowRef, type Component, type VNode } from 'vue'
import type { LoadState } from '@/hooks/loadState'
import { loadQuietly, offerUpdate } from '@/shell/lateCode'
import RecordState from './RecordState.vue'

interface SignOptions {
  /** One line, for a small place. */
  isCompact?: boolean
  /** Draws around the sign what must be there all the same, such as a way back. */
  frame?: (sign: VNode) => VNode
}

/** A component whose code comes when it is first drawn. Until then a sign says "loading", or offers "重试". */
export function lateComponent<Late extends Component>(
  load: () => Promise<{ default: Late }>,
  { isCompact, frame = sign => h('div', [sign]) }: SignOptions = {},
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
          : h(frame(h(RecordState, { state: state.value, isCompact, onRetry: fetchCode })), {
              class: attrs.class,
            })
    },
  })
  // It passes on properties, events and slots. A template ref does not reach through it.
  return late as Late
}
