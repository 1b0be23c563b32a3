import type { Id } from '@/api/envelope'
import { RemindKind, type RemindSubject, type UrlKey } from '@/api/info/reminders'
import { useCiaRemind } from '@/store/modules/ciaRemind'
import { jump } from '@/utils/navigate'

/** Opens the editor for a product or a factor; with `id` for the reminder that the user has on it. */
export function openReminder(urlKey: UrlKey, id: Id | null | undefined, subject: RemindSubject) {
  const isFactor = urlKey === RemindKind.factor
  const { skuCode = '', factorId = '', plantNo = '', countryDesc = '', adRatioDesc, isAdValue } = subject
  useCiaRemind().SET_REMIND_DETAIL_INFO({
    source: isFactor ? 'factor' : 'market',
    id: id ?? '',
    urlKey,
    skuCode,
    factorId,
    name: (isFactor ? subject.factorName : subject.productName) ?? '',
    latestMarketPriceDesc: (isFactor ? subject.latestRecordValueDesc : subject.latestMarketPriceDesc) ?? '',
    adRatioDesc,
    isAdValue,
    plantNo,
    countryDesc,
  })
  jump('/pages/cia/subPackage/remind/index')
}
