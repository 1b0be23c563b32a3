import { expect, test, vi } from 'vitest'
import { uploadFile } from '@/shell/transfer'
import { TimCode } from '../types'
import { uploadTo } from './media'

vi.mock('@/shell/transfer', () => ({ uploadFile: vi.fn() }))

test.each([
  ['the login page of a Wi-Fi', 200, '<html>登录</html>', { code: TimCode.noConnection }],
  ['a refusal', 200, '{"code":500,"message":"文件过大"}', { message: '文件过大' }],
  ['a page of the proxy', 413, '<html></html>', { message: '文件上传失败' }],
])('%s is no success', async (_name, statusCode, data, error) => {
  vi.mocked(uploadFile).mockResolvedValue({ statusCode, data })
  await expect(uploadTo('/upload')('blob:1')).rejects.toMatchObject(error)
})
