import { expect, it } from 'vitest'
import { replaceCategory } from './papers'

const category = (type: number, files: number) => ({
  futuresPurchaseOrderAttachmentType: type,
  futuresPurchaseOrderStage: 10,
  attachmentInfo: Array.from({ length: files }, (_, index) => ({ url: `/${type}-${index}.jpg` })),
})

it('keeps the categories that hold files, in their order and with their own fields', () => {
  const saved = [{ ...category(7, 1), id: 'kept' }, category(6, 1), category(1, 2)]
  expect(replaceCategory(saved, category(8, 3))).toMatchObject([
    { name: '订购单', len: '（2）' },
    { name: '消杀证明', len: '（3）' },
    { name: '核酸检测', id: 'kept' },
  ])
  expect(replaceCategory(saved, category(1, 0))).toMatchObject([{ name: '核酸检测' }])
})
