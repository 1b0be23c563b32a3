import { beforeEach, expect, it, vi } from 'vitest'
import type { GroupAttachment, GroupIdentifyDetail } from '@/api/uac/certification'
import * as wizard from './wizard'

const file = (url: string) => ({ url, fileType: 1, createdTime: '2025-01-01 10:00:00' })
const groups = (...types: number[]) =>
  types.map(attachmentType => ({ attachmentType, baseAttachmentVOList: [file(`/${attachmentType}.jpg`)] }))
const typesOf = (list: GroupAttachment[]) => list.map(({ attachmentType }) => attachmentType)

const legal = { legalName: '孙立强', legalIdentityNo: '37020219750101001X', legalIdentify: true }
const record = {
  ...legal,
  auditStatus: 1,
  identifyType: 2,
  groupAttachmentVOS: groups(150, 10, 70, 80, 90, 100),
} as GroupIdentifyDetail

beforeEach(() => {
  localStorage.clear()
  wizard.startFrom(record)
})

it.each([
  [null, null, '开始认证 submitApprove'],
  [10, 'B', '继续认证 scanFace'],
  [30, 'BBB', '继续认证 replenishData'],
  [50, 'AAA', undefined],
  [60, '', undefined],
])('leads the grade %s %s to %s', (groupGrade, groupGradeDesc, expected) => {
  const step = wizard.nextStepOf({ groupGrade, groupGradeDesc })
  expect(step && `${step.button} ${step.page.split('/').at(-1)}`).toBe(expected)
})

it.each([
  [
    [10, 20, 30, 40],
    [10, 20, 30],
  ],
  [
    [60, 50, 40, 30, 20, 10],
    [10, 20, 30, 40, 50, 60],
  ],
  [[20, 30, 70, 80], []],
  [[10, 20, 80], []],
])('sends of the pictures %j the whole sets %j', (types, sent) => {
  expect(typesOf(wizard.basicGroups(wizard.toSlots(groups(...types))))).toEqual(sent)
})

it('goes on from an earlier submission', () => {
  expect(wizard.secondStepRequest([])).toEqual({
    groupAttachmentDTOS: groups(10, 70, 80),
    identifyType: 2,
    ...legal,
  })
  wizard.keep('legalData', { ...legal, legalIdentify: false })
  expect(wizard.secondStepRequest(groups(100))).toEqual({
    groupAttachmentDTOS: groups(10, 70, 80, 100),
    identifyType: 2,
  })
})

it.each([null, { ...record, auditStatus: 0 }])(
  'keeps nothing on the phone that can not be continued',
  unusable => {
    wizard.startFrom(unusable)
    expect(localStorage.length).toBe(0)
  },
)

it('uploads only new pictures, and marks the stored ones of a changed slot', async () => {
  const upload = vi.fn(async (path: string) => ({ url: `/up/${path}` }))
  const [empty, slot] = [wizard.recallSupplement(110), wizard.recallSupplement(150)]
  const sent = async () =>
    (await wizard.uploadSupplements([empty, slot], upload)).map(group => group.baseAttachmentVOList)
  expect(await sent()).toMatchObject([[{ url: '/150.jpg', isChange: false }]])
  slot.files.push({ url: 'new.jpg', size: 9 })
  slot.isChanged = true
  expect(await sent()).toMatchObject([
    [
      { url: '/150.jpg', isChange: true },
      { url: '/up/new.jpg', isChange: false, fileSize: 9 },
    ],
  ])
  expect(upload).toHaveBeenCalledOnce()
})

it('submits the earlier steps also when the user leaves the wizard during the uploads', async () => {
  const slot = { ...wizard.recallSupplement(110), files: [{ url: 'new.jpg' }] }
  const request = await wizard.thirdStepRequest([slot], async url => {
    wizard.forget()
    return { url }
  })
  expect(request).toMatchObject({ identifyType: 2, ...legal })
  expect(typesOf(request.groupAttachmentDTOS)).toEqual([110, 10, 70, 80, 100])
})
