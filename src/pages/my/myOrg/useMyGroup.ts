import { reactive, shallowRef } from 'vue'
import { loadMine, type MyGroupResult } from '@/api/uac/group'
import { useRecord } from '@/hooks/useRecord'
import { onShow } from '@/shell/page'

/** The user's organisation, read anew each time the page is shown: the pages above it change it. */
export function useMyGroup() {
  const result = shallowRef<MyGroupResult>()
  const { state, load } = useRecord(loadMine, loaded => (result.value = loaded), {
    isSilent: true,
    isReadOnly: true,
  })
  onShow(load)
  return reactive({ result, state, load })
}

export type MyGroup = ReturnType<typeof useMyGroup>
