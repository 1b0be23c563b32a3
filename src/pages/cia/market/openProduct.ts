import { useCiaMarket, type MarketDetailParams } from '@/store/modules/ciaMarket'
import { jump } from '@/utils/navigate'

export function openProduct({ skuCode, entrance }: MarketDetailParams) {
  useCiaMarket().SET_MARKET_DETAIL_PARAMS({ skuCode, entrance })
  jump('/pages/cia/subPackage/marketDetail/index')
}
