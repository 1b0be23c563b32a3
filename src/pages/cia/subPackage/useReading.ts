import { ref } from 'vue'
import * as news from '@/api/info/news'
import type { NewsDetail } from '@/api/info/news'
import { useRecord } from '@/hooks/useRecord'
import type { RecordPagePath } from '@/queries'
import { usePage } from '@/shell/page'
import { useCiaInfo } from '@/store/modules/ciaInfo'
import type { ShareCardPayload } from '@/utils/messages/cards'
import { share } from '../share'

/** The item of a reading page. `detail` is missing until it has been read. */
export function useReading(cardOf: (id: string, item: Partial<NewsDetail>) => ShareCardPayload) {
  const { id = '' } = usePage<RecordPagePath>().query
  const detail = ref<NewsDetail>()
  const { state, load: getDetail } = useRecord(
    () => news.load(id),
    item => (detail.value = item),
    { isSilent: true, isReadOnly: true },
  )

  return {
    id,
    state,
    detail,
    getDetail,
    shareItem: () => detail.value?.title && share(cardOf(id, detail.value)),
    /** The lists then fetch the item's new read count. */
    reportRead: () => useCiaInfo().SET_BACKNRIDTYPE({ backNrId: id, backNrType: 'care' }),
  }
}
