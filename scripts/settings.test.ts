import { expect, test } from 'vitest'
import { findWrongSettings } from './settings.ts'

test.each([
  ['VITE_ENV', 'production', 'must be one of dev, test, pre, prod, ytest'],
  ['VITE_API_ROOT', 'https://gateway.example/', 'must not end with a slash'],
  ['VITE_API_ROOT', 'gateway.example', 'begins with http'],
  ['VITE_H5_ROOT', 'https://pages.example?from=app', 'no query'],
  ['VITE_UPLOAD_FILE', '/oss/minio/upload', 'begins with http'],
  ['VITE_CLIENT_CREDENTIAL', 'app:secret', 'base64'],
  ['VITE_SDKAPPID', '14OO', 'whole number'],
  ['VITE_API_URL', 'https://gateway.example', 'is no setting.* VITE_API_ROOT'],
])('%s=%s stops the build', (name, value, reason) => {
  expect(findWrongSettings({ [name]: value })).toEqual([expect.stringMatching(`^${name} .*${reason}`)])
})

test('a messaging service that needs its id says so', () => {
  expect(findWrongSettings({ VITE_IM_SERVICE: 'tencent' })).toEqual([
    expect.stringContaining('VITE_SDKAPPID'),
  ])
  expect(findWrongSettings({ VITE_IM_SERVICE: 'tencent', VITE_SDKAPPID: '1400000000' })).toEqual([])
})

test('a gateway below a path, a credential and an empty setting are fine', () => {
  expect(
    findWrongSettings({
      VITE_API_ROOT: 'https://example.com:8443/api',
      VITE_CLIENT_CREDENTIAL: btoa('app:secret'),
      VITE_ENV: '',
    }),
  ).toEqual([])
})
