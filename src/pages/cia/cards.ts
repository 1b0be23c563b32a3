/** The cards by which news and quotes travel in a chat. */
import type { Id } from '@/api/envelope'
import type { MarketProduct } from '@/api/info/market'
import type { NewsReport } from '@/api/info/news'
import { formatTime } from '@/mixins/commonMixins'
import type { ProductKey } from './market/openProduct'
import type { ArticleLink, QuoteLink, ReportLink, ShareCard } from '@/utils/messages/cards'

/** A message holds 12 kB, its envelope included. */
export const MOST_CARD_BYTES = 10_000
/** What one character can take in JSON text. */
const WIDEST_BYTES = 6

type Item = Partial<NewsReport>

function linkCard(data: string, id: Id, item: Item, text: string): ShareCard<ArticleLink> {
  const { title = '', coverUrl } = item
  const signs = [...text].slice(0, MOST_CARD_BYTES)
  for (;;) {
    const card = { data, extension: { title, image: coverUrl ?? '', id, content: signs.join('') } }
    const excess = new TextEncoder().encode(JSON.stringify(card)).length - MOST_CARD_BYTES
    if (excess <= 0 || !signs.length) return card
    signs.splice(-Math.ceil(excess / WIDEST_BYTES))
  }
}

export const articleCard = (id: Id, item: Item) =>
  linkCard('news', id, item, (item.contentChn ?? '').replace(/<.+?>/g, ''))

export const videoCard = (id: Id, item: Item) => linkCard('videos', id, item, item.contentVideo ?? '')

export const reportCard = ({ id = '', title = '', publishTime }: Item): ShareCard<ReportLink> => ({
  data: 'report',
  extension: { title, time: formatTime(publishTime), id },
})

export function quoteCard({ skuCode, entrance }: ProductKey, product: MarketProduct): ShareCard<QuoteLink> {
  const { productName, latestMarketPriceDesc, countryDesc, plantNo, adValueDesc, adRatioDesc, isAdValue } =
    product
  const price = { latestMarketPriceDesc, adValueDesc, adRatioDesc, isAdValue }
  return {
    data: 'quot',
    extension: { title: productName, skuCode, entrance, countryDesc, plantNo, ...price },
  }
}
