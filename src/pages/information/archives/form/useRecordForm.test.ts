import { expect, it, vi } from 'vitest'
import { heldGateway, onPage, settled } from '../../../../../testing/page'
import { useRecordForm } from './useRecordForm'

vi.mock('@/hooks/useConfirm', () => ({ useConfirm: () => async () => true }))

interface Entry {
  id?: string
  code: string
}

it('a record that was deleted goes on as a new one, whose number can be changed: it may be taken', async () => {
  const [loads, saves] = [heldGateway<Entry>(), heldGateway()]
  const checks = vi.fn(() => [])
  const [{ form, isNew, isAutoNumbered }] = onPage(
    () =>
      useRecordForm({
        create: (): Entry => ({ code: '' }),
        load: loads.request,
        save: saves.request,
        checks,
      }),
    { id: '1' },
  )
  await loads.asked[0]!.accept({ id: '1', code: 'CK01' })
  await settled()
  expect(isNew.value).toBe(false)
  void form.submit()
  await settled()
  await saves.asked[0]!.refuse('记录不存在或已被删除')
  await loads.asked[1]!.refuse('记录不存在或已被删除')
  await settled()
  await saves.asked[1]!.refuse('编号已存在')
  expect([isNew.value, form.data]).toEqual([true, { code: 'CK01' }])
  isAutoNumbered.value = false
  void form.submit()
  await settled()
  expect(checks, 'it needs one again').toHaveBeenLastCalledWith(false)
})
