import { expect, test } from 'vitest'
import { routes, socialPage } from '@/pages'
import type { PageWindow } from '@/shell/navigation'
import { pageForPush } from './push'

const path = '/pages/information/sale/invoice/view'
const top = { entry: routes.get(path)!, query: { id: '7&8' } } as unknown as PageWindow

test.each([
  ['"chat"', `${path}?id=7%268`],
  ['{"type":"offer"}', socialPage],
  ['', undefined],
  ['chat', undefined],
])('a notification with %j leads to %s', (payload, page) => expect(pageForPush(payload, top)).toBe(page))
