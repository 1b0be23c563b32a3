// @vitest-environment node
import { expect, test } from 'vitest'
import { createSandbox } from '../sandbox.ts'

async function upload(name: string, type: string, text = '0123456789') {
  const { gateway } = createSandbox()
  const body = new FormData()
  body.append('file', new File([text], name, { type }))
  const response = await gateway.request('/oss/minio/upload', { method: 'POST', body })
  const answer = await response.json()
  const get = (url: string, Range = '') => gateway.request(url, Range ? { headers: { Range } } : {})
  return { answer, get }
}

test('gives a file back as it came', async () => {
  const { answer, get } = await upload('冻品 仓库.JPG', 'image/jpeg')
  expect(answer.code).toBe(200)
  const response = await get(answer.result.url)
  expect(response.headers.get('Content-Type')).toBe('image/jpeg')
  expect(await response.text()).toBe('0123456789')
})

test.each([
  ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
  ['bytes=7-', 206, '789', 'bytes 7-9/10'],
  ['bytes=-2', 206, '89', 'bytes 8-9/10'],
  ['bytes=0-99', 206, '0123456789', 'bytes 0-9/10'],
  ['bytes=10-', 416, '', 'bytes */10'],
])('answers a player that asks for %s', async (range, status, text, shown) => {
  const { answer, get } = await upload('a.mp4', 'video/mp4')
  const response = await get(answer.result.url, range)
  expect([response.status, await response.text(), response.headers.get('Content-Range')]).toEqual([
    status,
    text,
    shown,
  ])
})

test('keeps a cover beside every video, whatever its format', async () => {
  const { answer, get } = await upload('a.webm', 'video/webm;codecs=vp8')
  const cover = await get(answer.result.url.replace('mp4', 'jpg'))
  expect([cover.status, cover.headers.get('Content-Type')]).toEqual([200, 'image/jpeg'])
})

test('the papers of a company stay in no cache, and other pages than the app read nothing', async () => {
  const { gateway, state } = createSandbox()
  const [paper, photo] = ['jpg', 'png'].map(ending =>
    state.files.keep({ type: 'image/jpeg', bytes: new Uint8Array(1) }, ending),
  )
  const { certification } = state.uac.companies.find(company => company.certification)!
  certification!.attachments[0]!.baseAttachmentVOList[0]!.url = `http://localhost${paper}`
  const ask = async (path = '', Origin = '') =>
    (await gateway.request(`http://localhost:4173${path}`, { headers: { Origin } })).headers
  expect((await ask(paper)).get('Cache-Control')).toBe('no-store')
  expect((await ask(photo)).get('Cache-Control')).toContain('max-age')
  const origins = ['http://127.0.0.1:5173', 'https://trap.example', 'null']
  const allowed = await Promise.all(origins.map(origin => ask(photo, origin)))
  expect(allowed.map(headers => headers.get('Access-Control-Allow-Origin'))).toEqual([origins[0], null, null])
})

test.each([
  ['a.html', 'text/html'],
  ['a.svg', 'image/svg+xml'],
  ['a.jpg', 'text/html'],
  ['a.exe', ''],
])('refuses %s with words for the user', async (name, type) => {
  const { answer } = await upload(name, type)
  expect(answer).toEqual({ code: 500, message: '只能上传图片、视频和录音', result: null })
})
