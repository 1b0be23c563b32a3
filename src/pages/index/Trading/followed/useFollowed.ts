import * as focusGoods from '@/api/social/focusGoods'
import { usePaging } from '@/hooks/usePaging'
import { useEvent } from '@/shell/events'
import type { Side } from '../sides'

/** The products that the user follows on one side, kept up to date. */
export function useFollowed({ flag }: Side) {
  const followed = usePaging(() => focusGoods.list(flag), {
    read: rows => rows,
    isPaged: false,
  })
  void followed.reload()
  useEvent('refreshAttention', followed.refresh)
  return followed
}
