import { beforeEach, expect, it, vi } from 'vitest'
import * as service from '@/api/update'
import * as installer from '@/shell/installer'
import * as navigation from '@/shell/navigation'
import * as phone from '@/shell/phone'
import { getStorage } from '@/shell/storage'
import { checkAppUpdate } from './update'

vi.mock('@/shell/navigation', () => ({ navigateTo: vi.fn(async () => undefined) }))

const KEY = '__kesu__package_info__'
const newVersion = { hasNew: true, versionNum: '1.2.0' }
const answer = (code: number, result: service.NewVersion | null) =>
  vi.spyOn(service, 'queryNewVersion').mockResolvedValue({ code, message: '', result })

beforeEach(() => {
  localStorage.clear()
  vi.spyOn(installer, 'canInstall').mockResolvedValue(true)
  vi.mocked(navigation.navigateTo).mockReset()
})

it('a newer version is kept for the popup, which opens', async () => {
  vi.spyOn(phone, 'getSystemInfo').mockReturnValue({ osName: 'iOS' } as never)
  const ask = answer(200, newVersion)
  await checkAppUpdate()
  expect(ask).toHaveBeenCalledWith(
    expect.objectContaining({ appVersionNum: '10000', operatingSystemType: 1, versionNum: phone.appVersion }),
  )
  expect(getStorage(KEY)).toEqual({ ...newVersion, platform: 'iOS' })
  expect(navigation.navigateTo).toHaveBeenCalledWith(
    `/pages/upgrade/pages/upgrade-popup?local_storage_key=${KEY}`,
  )
})

it('a popup that cannot open leaves nothing behind', async () => {
  answer(200, newVersion)
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(navigation.navigateTo).mockRejectedValue(new Error('no page'))
  await checkAppUpdate()
  expect(getStorage(KEY)).toBe('')
})

it('nothing is offered to a browser, which could not install it', async () => {
  vi.mocked(installer.canInstall).mockResolvedValue(false)
  answer(200, { ...newVersion, isForce: true })
  await checkAppUpdate()
  expect(navigation.navigateTo).not.toHaveBeenCalled()
})

it.each([null, { hasNew: false }])('with the answer %j nothing opens', async result => {
  answer(200, result)
  await checkAppUpdate()
  expect(navigation.navigateTo).not.toHaveBeenCalled()
})

it('a refusal and a failed request are failures', async () => {
  answer(500, newVersion)
  await expect(checkAppUpdate()).rejects.toBe('error')
  vi.spyOn(service, 'queryNewVersion').mockRejectedValue(new Error('no connection'))
  await expect(checkAppUpdate()).rejects.toBe('error')
  expect(navigation.navigateTo).not.toHaveBeenCalled()
})
