import { isAccepted, isSameId } from '@/api/envelope'
import * as news from '@/api/info/news'
import type { NewsReport } from '@/api/info/news'
import { useCiaInfo } from '@/store/modules/ciaInfo'
import { useSignal } from '../useSignal'

/** When the user comes back from reading one of these rows, its count is read anew. */
export function useReadCounts(rows: () => NewsReport[]) {
  const info = useCiaInfo()

  async function recount(row: NewsReport) {
    const answer = await news.loadReadCount(row.id)
    if (isAccepted(answer) && answer.result !== null) row.readCountDesc = answer.result
  }

  useSignal(
    () => info.backNrId,
    () => info.SET_BACKNRIDTYPE({ backNrId: '', backNrType: '' }),
    id =>
      Promise.all(
        rows()
          .filter(row => isSameId(row.id, id))
          .map(recount),
      ),
  )
}
