import { expect, it } from 'vitest'
import { useMenu } from '@/store/modules/menu'
import { newDocument } from './documents'
import { spotPurchases } from './purchases'

it('an empty list offers a new document to those alone who may write one', () => {
  expect(newDocument(spotPurchases as never)).toBeUndefined()
  useMenu().setAuthCodeSet([spotPurchases.newPermission!])
  expect(newDocument(spotPurchases as never)?.[0]).toBe('新增进货单')
})
