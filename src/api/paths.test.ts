import { expect, test } from 'vitest'
import { fillPath } from './paths'
import { addressOf } from './send'

test.each([
  ['7/../../erp?x=1', '/info/read/7%2F..%2F..%2Ferp%3Fx%3D1/1'],
  ['..', '/info/read/_/1'],
  ['', '/info/read/_/1'],
  [undefined, '/info/read/_/1'],
  ['/:kind', '/info/read/%2F%3Akind/1'],
])('the id %j cannot steer a request', (id, path) => {
  expect(new URL(`http://host${fillPath('/info/read/:id/:kind', [id, 1]).path}`).pathname).toBe(path)
})

test('what is not chosen is left out of a query: as a text, null would be searched for', () => {
  expect(addressOf('/info/list', { key: null, sort: undefined, page: 0, word: '' }).search).toBe(
    '?page=0&word=',
  )
})
