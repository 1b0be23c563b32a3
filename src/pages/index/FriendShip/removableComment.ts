import { inject, provide, ref, type InjectionKey, type Ref } from 'vue'
import type { Id } from '@/api/envelope'

const REMOVABLE: InjectionKey<Ref<Id | undefined>> = Symbol('removable comment')

/** The one comment of a feed that shows its "删除". */
export function provideRemovableComment() {
  const id = ref<Id>()
  provide(REMOVABLE, id)
  return id
}

export const useRemovableComment = () => inject(REMOVABLE, () => ref<Id>(), true)
