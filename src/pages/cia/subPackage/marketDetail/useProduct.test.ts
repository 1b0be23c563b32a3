import { expect, it } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import { Entrance, type MarketProduct } from '@/api/info/market'
import { heldGateway, onPage } from '../../../../../testing/page'
import { useProduct } from './useProduct'

it('a slow earlier answer never replaces a newer price', async () => {
  const { asked, request } = heldGateway<{ list: Partial<MarketProduct>[] }>()
  setTransport(({ path }) => (path.includes('Product') ? request() : Promise.resolve(acceptedWith([]))))
  const [{ getDetail, productDetail }] = onPage(() => useProduct({ skuCode: 'A', entrance: Entrance.spot }))
  void getDetail()
  void getDetail()
  await asked[1]!.accept({ list: [{ skuCode: 'A', productName: 'new' }] })
  await asked[0]!.accept({ list: [{ skuCode: 'A', productName: 'old' }] })
  expect(productDetail.value?.productName).toBe('new')
})
