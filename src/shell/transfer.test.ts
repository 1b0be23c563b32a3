import { expect, it, vi } from 'vitest'
import { keepTemporary } from './files'
import { saveToAlbum, uploadFile } from './transfer'

it('a large file goes up for as long as its bytes move, and is given up a minute after the last', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const abort = vi.fn()
  const upload = new EventTarget()
  class SlowRequest extends EventTarget {
    upload = upload
    abort = abort
    open() {}
    send() {}
  }
  vi.stubGlobal('XMLHttpRequest', SlowRequest)
  void uploadFile('/oss/minio/upload', keepTemporary(new File(['video'], 'clip.mp4')))
  await vi.advanceTimersByTimeAsync(0)
  for (let pause = 0; pause < 3; pause++) {
    await vi.advanceTimersByTimeAsync(50_000)
    upload.dispatchEvent(new ProgressEvent('progress'))
  }
  expect(abort).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(abort).toHaveBeenCalledOnce()
})

it.each([
  ['冷库.JPG', 'application/octet-stream', '冷库.JPG'],
  ['20005', 'image/png', '20005.png'],
  ['update.apk', 'image/jpeg', 'update.apk.jpeg'],
  ['update.apk', 'image/apk', undefined],
  ['update.apk', 'application/vnd.android.package-archive', undefined],
])('a file %s that calls itself %s is saved to the album as %s', async (name, type, saved) => {
  const names: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    names.push(this.download)
  })
  await saveToAlbum(keepTemporary(new File(['?'], name, { type }))).catch(() => undefined)
  expect(names).toEqual(saved ? [saved] : [])
})
