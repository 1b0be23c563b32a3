import { inject, onUnmounted, type VNodeChild } from 'vue'
import { PAGE } from '@/shell/page'

/**
 * Lets a hook draw over its page, so that screens need no tag for it. The layer is there from the first call of the
 * returned function until the calling component goes.
 */
export function usePageLayer(render: () => VNodeChild) {
  const page = inject(PAGE)!
  const layer = { id: Symbol('layer'), render }
  onUnmounted(() => {
    if (page.layers.includes(layer)) page.layers = page.layers.filter(other => other !== layer)
  })
  return () => {
    if (!page.layers.includes(layer)) page.layers = [...page.layers, layer]
  }
}
