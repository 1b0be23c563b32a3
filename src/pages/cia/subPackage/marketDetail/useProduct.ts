import { ref } from 'vue'
import { isAccepted } from '@/api/envelope'
import * as market from '@/api/info/market'
import type { MarketProduct } from '@/api/info/market'
import * as news from '@/api/info/news'
import type { NewsReport } from '@/api/info/news'
import { useGuard } from '@/hooks/useGuard'
import { useSeen } from '@/hooks/useSeen'
import { useCiaMarket } from '@/store/modules/ciaMarket'
import { findProduct } from '../../market/findProduct'
import type { ProductKey } from '../../market/openProduct'
import { createLatest } from '@/utils/latest'

/** A product with its news. What can't be read anew stays as it was. */
export function useProduct(params: ProductKey) {
  const store = useCiaMarket()
  const productDetail = ref<MarketProduct>()
  const isAnswered = ref(false)
  /** The product is what this session saw of it before. */
  const isSeen = ref(false)
  const newsList = ref<NewsReport[]>([])
  const latestDetail = createLatest()
  const { run } = useGuard()
  const ask = useSeen<MarketProduct>()

  /** Answers the product when it was read. */
  async function getDetail() {
    const isLatest = latestDetail.start()
    isAnswered.value = false
    const { answer, seen, keep } = ask(() => findProduct(params))
    if (seen && !productDetail.value) {
      productDetail.value = seen
      isSeen.value = true
    }
    const product = await answer.finally(() => (isAnswered.value = true))
    keep(product)
    if (!product || !isLatest()) return
    productDetail.value = product
    isSeen.value = false
    void loadNews(product, isLatest)
    return product
  }

  async function loadNews(product: MarketProduct, isLatest: () => boolean) {
    const answer = await news.listRelated({ goodsCategory: product.category || 0 })
    if (isAccepted(answer) && isLatest()) newsList.value = answer.result
  }

  async function addOption({ skuCode }: MarketProduct) {
    if (!isAccepted(await market.watch({ skuCodes: [skuCode] }))) return
    productDetail.value!.isSelect = 1
    store.SET_ADD_OPTION_REFRESH_PAGE(true)
  }

  async function delOption({ skuCode }: MarketProduct) {
    if (!isAccepted(await market.unwatch({ skuCode }))) return
    productDetail.value!.isSelect = 0
    store.SET_DEL_OPTION_REFRESH_LIST(skuCode)
  }

  const toggleWatched = (product: MarketProduct) =>
    run(() => (product.isSelect ? delOption : addOption)(product))

  return { productDetail, isSeen, isAnswered, newsList, getDetail, toggleWatched }
}
