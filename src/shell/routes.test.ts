import { expect, test } from 'vitest'
import { buildRoute, readRoute } from './routes'

test.each(['A&B=1#', '50% 牛腱 + 板腱?', '沪东冻品&id=7', '%E4%BD%A0', 'a\nb'])(
  'the value %j arrives whole',
  name => {
    const { path, query } = readRoute(
      buildRoute('/pages/common/userDetail', { sourceValue: name, id: 7, sourceId: undefined }),
    )
    expect({ path, query }).toEqual({
      path: '/pages/common/userDetail',
      query: { sourceValue: name, id: '7' },
    })
  },
)

test('Chinese text stays readable in a route, and a route written by hand is read as it stands', () => {
  expect(buildRoute('/pages/dev/stack', { name: '选择联系人' })).toBe('/pages/dev/stack?name=选择联系人')
  expect(readRoute('pages/webview/webview?url=/privacy?time=5').query).toEqual({ url: '/privacy?time=5' })
  expect(readRoute('/pages/x?rate=50%').query).toEqual({ rate: '50%' })
})
