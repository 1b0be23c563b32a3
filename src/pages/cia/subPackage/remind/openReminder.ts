import type { Id } from '@/api/envelope'
import { RemindKind, type RemindSubject, type UrlKey } from '@/api/info/reminders'
import { openWith } from '@/utils/choosers'

/** What the reminder editor is opened for. */
export interface Reminded {
  source: 'market' | 'factor'
  /** The user's reminder on this subject; empty when there is none yet. */
  id: Id
  urlKey: UrlKey
  skuCode?: string
  factorId?: Id
  name: string
  latestMarketPriceDesc: string
  adRatioDesc: string
  /** 1 and 2 are coloured. */
  isAdValue: number
  plantNo?: string
  countryDesc?: string
}

/** Opens the editor for a product or a factor; with `id` for the reminder that the user has on it. */
export function openReminder(urlKey: UrlKey, id: Id | null | undefined, subject: RemindSubject) {
  const isFactor = urlKey === RemindKind.factor
  const { skuCode = '', factorId = '', plantNo = '', countryDesc = '', adRatioDesc, isAdValue } = subject
  openWith<Reminded>('/pages/cia/subPackage/remind/index', {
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
}
