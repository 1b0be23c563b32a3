import { describe, expect, test } from 'vitest'
import type { MenuPath, Permission } from '@/api/uac/rights'
import { useMenu } from '@/store/modules/menu'
import {
  _formatFloat,
  formatNull,
  getCompanyLevelImage,
  hasMenu,
  hasPermission,
  showPrice,
  showWeight,
  textEllipsis,
} from './commonMixins'

test.each([
  [showPrice(0), '-'],
  [showPrice('0.00'), '¥0.00'],
  [showPrice('', 0), 0],
  [showWeight('1,200'), '1,200kg'],
  [formatNull(0), '-'],
  [_formatFloat(2.345), 2.35],
  [_formatFloat(1.005), 1],
  [_formatFloat(-2.5, 0), -2],
  [textEllipsis('沪东冻品贸易公司', 6), '沪东冻品贸易...'],
  [textEllipsis('沪东冻品贸易', 6), '沪东冻品贸易'],
  [getCompanyLevelImage(), '/static/icon/level/companyLevelNo.png'],
  [getCompanyLevelImage('aa'), undefined],
])('shows %s as %s', (shown, expected) => expect(shown).toBe(expected))

describe('what the user may see', () => {
  test('nothing before the menu has been loaded', () => {
    expect(hasMenu('/pages/my/myOrg/myOrganiz')).toBe(false)
    expect(hasPermission('erp:offer:saveReportList')).toBe(false)
  })

  test('a page at any depth, and exactly the granted codes', () => {
    const page = { url: '/pages/information/financial/collection/list' } as const
    useMenu().setMenuList([{ url: '/a', subMenu: [{ url: '/b', subMenu: [page] }] }])
    useMenu().setAuthCodeSet(['erp:offer:saveReportList'])
    expect(hasMenu(page.url)).toBe(true)
    expect(hasMenu('/pages/information/financial' as MenuPath)).toBe(false)
    expect(hasPermission('erp:offer:saveReportList')).toBe(true)
    expect(hasPermission('erp:offer' as Permission)).toBe(false)
    expect([hasPermission(), hasPermission(true), hasPermission(false)]).toEqual([true, true, false])
  })
})
