import { expect, test } from 'vitest'
import { fillPath } from './paths'

test.each([
  ['7/../../erp?x=1', '/info/read/7%2F..%2F..%2Ferp%3Fx%3D1/1'],
  ['..', '/info/read/_/1'],
  ['', '/info/read/_/1'],
  [undefined, '/info/read/_/1'],
  ['/:kind', '/info/read/%2F%3Akind/1'],
])('the id %j cannot steer a request', (id, path) => {
  expect(new URL(`http://host${fillPath('/info/read/:id/:kind', [id, 1]).path}`).pathname).toBe(path)
})
