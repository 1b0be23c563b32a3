import { shallowRef } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import type { RecordPagePath } from '@/queries'
import { onShow, usePage } from '@/shell/page'
import { useRecord } from './useRecord'

/** The record that the route names, read anew whenever its page comes on top: its form may have changed it. */
export function useShownRecord<Entry>(request: (id: string) => Promise<ApiEnvelope<Entry>>) {
  const { id = '' } = usePage<RecordPagePath>().query
  const record = shallowRef<Entry>()
  const { state, load, readAgain } = useRecord(
    () => request(id),
    result => (record.value = result),
    { isReadOnly: true },
  )
  onShow(load)
  return { id, record, state, load, readAgain }
}
