import { expect, it } from 'vitest'
import { setTransport } from '@/api/endpoint'
import type { OfferSheet, OfferSheetRow } from '@/api/erp/offerSheet'
import { heldGateway, onPage } from '../../../../testing/page'
import { useSheet } from './useSheet'

it('a chosen offer goes on with its newest price, also while another search hides it', async () => {
  const { asked, request } = heldGateway<Partial<OfferSheet>>()
  setTransport(request as Parameters<typeof setTransport>[0])
  const [{ load, search, toggle, rows, chosen }] = onPage(useSheet)
  const row = (id: string, guidePriceDesc: string) => ({ id, guidePriceDesc }) as OfferSheetRow
  const prices = () => chosen.value.map(({ guidePriceDesc }) => guidePriceDesc)

  void load()
  await asked[0]!.accept({ offerList: [row('1', '51.50'), row('2', '44.20')] })
  toggle(rows.value[0]!)
  void search('牛腩')
  await asked[1]!.accept({ offerList: [row('3', '49.90')] })
  expect(prices()).toEqual(['51.50'])
  void search('')
  await asked[2]!.accept({ offerList: [row('1', '52.00'), row('2', '44.20')] })
  expect(prices()).toEqual(['52.00'])
})
