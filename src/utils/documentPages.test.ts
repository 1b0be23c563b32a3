import { expect, it } from 'vitest'
import { useMenu } from '@/store/modules/menu'
import { documentRoute, findDocument } from './documentPages'

it.each([
  [
    'its own code and id',
    { documentType: 20031, documentId: '88' },
    '/pages/information/sale/returnPurchase/view?id=88',
  ],
  [
    'the other pair of names',
    { orderCategory: 11111, orderId: '5' },
    '/pages/information/archives/member/customer/view?id=5',
  ],
  [
    'both ids given: the first counts',
    { documentType: 40010, documentId: '7', orderId: '9' },
    '/pages/information/financial/collection/detail?id=7',
  ],
  [
    'an empty first name',
    { documentType: 0, orderCategory: 10020, documentId: '', orderId: '3' },
    '/pages/information/stock/fetures/view?id=3',
  ],
  [
    'a code as text',
    { documentType: '11113' as unknown as number, documentId: '4' },
    '/pages/information/archives/product/combination/view?id=4',
  ],
  [
    'an id that would change the route',
    { documentType: 30010, documentId: '1&id=2' },
    '/pages/information/store/revision/view?id=1%26id%3D2',
  ],
  ['an unknown kind', { documentType: 99999, documentId: '1' }, undefined],
])('a related record opens its page by %s', (_, entry, route) => {
  expect(documentRoute(entry)).toBe(route)
})

it.each([
  ['its page by the id', { kind: '收款单', id: 7, keyword: 'SK1' }, 'financial/collection/detail?id=7'],
  [
    'its list by the number',
    { kind: '期货销售单（红冲）', keyword: 'QX1' },
    'sale/fetures/index?keyword=QX1',
  ],
  ['no list that the menu lacks', { kind: '现货进货单', keyword: 'JH1' }, undefined],
  ['nothing without a number', { kind: '期货销售单', keyword: '' }, undefined],
  ['nothing of an unknown kind', { kind: '期初余额', id: 1 }, undefined],
])('a document that is named in words leads to %s', (_, document, path) => {
  const url = '/pages/information/sale/fetures/index'
  useMenu().setMenuList([{ name: '期货销售单', url, subMenu: [] }])
  expect(findDocument(document)).toBe(path && `/pages/information/${path}`)
})
