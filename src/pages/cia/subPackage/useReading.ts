import { ref } from 'vue'
import * as news from '@/api/info/news'
import type { NewsDetail } from '@/api/info/news'
import { usePage } from '@/shell/page'
import { useCiaInfo } from '@/store/modules/ciaInfo'
import type { ShareCardPayload } from '@/utils/messages/cards'
import { share } from '../share'

/** The item of a reading page. `detail` is missing until the answer is there, and empty when it brought none. */
export function useReading(cardOf: (id: string, item: Partial<NewsDetail>) => ShareCardPayload) {
  const { id = '' } = usePage().query
  const detail = ref<Partial<NewsDetail>>()

  async function getDetail() {
    try {
      const { code, result } = await news.load(id)
      if (code === 200 && result) detail.value = result
    } finally {
      detail.value ??= {}
    }
  }

  return {
    id,
    detail,
    getDetail,
    shareItem: () => detail.value?.title && share(cardOf(id, detail.value)),
    /** The lists then fetch the item's new read count. */
    reportRead: () => useCiaInfo().SET_BACKNRIDTYPE({ backNrId: id, backNrType: 'care' }),
  }
}
