import 'fake-indexeddb/auto'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { NO_CHOICE } from '@/shell/feedback'
import { endSession } from '@/shell/sessionEnd'
import { forgetDatabases } from '@/shell/databases'
import { delItem, setItem } from '@/shell/storage'

const confirm = vi.hoisted(() => vi.fn(async () => true))
vi.mock('./useConfirm', () => ({ useConfirm: () => confirm }))
beforeEach(() => setItem('userId', '20001'))
afterEach(async () => {
  delItem('userId')
  await forgetDatabases()
})

const stored = () => new Promise(resolve => setTimeout(resolve, 1200))
const opened = () => new Promise(resolve => setTimeout(resolve, 50))

/** The app after a start. An earlier one has been ended without a word to its pages. */
async function startApp() {
  vi.resetModules()
  const [testing, { useForm }, drafts, { feedback }] = await Promise.all([
    import('../../testing/page'),
    import('./useForm'),
    import('@/shell/drafts'),
    import('@/shell/feedback'),
  ])
  const { asked: saves, request: save } = testing.heldGateway()
  const openForm = async (
    load?: () => Promise<{ code: 200; message: ''; result: { name: string; memo: string } }>,
  ) => {
    const [form, , app] = testing.onPage(() =>
      useForm({ create: () => ({ name: '', memo: '' }), load, save }),
    )
    await vi.waitFor(() => expect(form.state).toBe('ready'))
    return { form, leave: () => app.unmount() }
  }
  return { openForm, saves, drafts, feedback }
}

it('what was typed outlasts the app, and is offered at the next start', async () => {
  const first = await startApp()
  const { form } = await first.openForm()
  form.data.name = '看货日见'
  await stored()

  const openPage = vi.fn()
  async function restart() {
    const next = await startApp()
    void next.drafts.offerDrafts(openPage)
    await vi.waitFor(() => expect(next.feedback.modals).toHaveLength(1))
    return { ...next, answer: next.feedback.modals[0]!.answer }
  }
  ;(await restart()).answer(NO_CHOICE)
  const next = await restart()
  const { form: again } = await next.openForm()
  await vi.waitFor(() => expect([again.data.name, again.isChanged]).toEqual(['看货日见', true]))
  next.answer(0)
  await opened()
  expect(openPage, 'the form is open already').not.toHaveBeenCalled()

  // Saved, it is gone.
  await stored()
  void again.submit()
  await opened()
  await next.saves[0]!.accept(null)
  await stored()
  expect((await (await startApp()).openForm()).form.data.name).toBe('')
})

it('what was typed right before the camera opened outlasts the app, too', async () => {
  const { form } = await (await startApp()).openForm()
  form.data.name = '洋山'
  await nextTick()
  vi.spyOn(document, 'hidden', 'get').mockReturnValueOnce(true)
  document.dispatchEvent(new Event('visibilitychange'))
  await opened()
  expect((await (await startApp()).openForm()).form.data.name).toBe('洋山')
})

it('what was left while it was being saved waits for the answer, also when the app ends first', async () => {
  const { openForm, saves } = await startApp()
  const { form, leave } = await openForm()
  form.data.name = '洋山'
  void form.submit()
  await vi.waitFor(() => expect(saves).toHaveLength(1))
  leave()
  await opened()
  expect((await (await startApp()).openForm()).form.data.name).toBe('洋山')
})

it.each([
  ['is there: the next form is empty', false, ''],
  ['is not there: the next form goes on with it', true, '洋山'],
])('whoever looks for what was left in doubt is asked once whether it %s', async (_, goesOn, name) => {
  const { openForm, saves } = await startApp()
  const { form, leave } = await openForm()
  form.data.name = '洋山'
  void form.submit()
  await vi.waitFor(() => expect(saves).toHaveLength(1))
  leave()
  await saves[0]!.fail()
  await opened()
  confirm.mockReset().mockResolvedValue(goesOn)
  const next = await openForm()
  await vi.waitFor(() => expect(next.form.data.name).toBe(name))
  await opened()
  next.leave()
  await opened()
  expect((await openForm()).form.data.name).toBe('')
  expect(confirm).toHaveBeenCalledOnce()
})

it('a saved record is read anew below what was typed', async () => {
  const load = (memo: string) => async () => ({
    code: 200 as const,
    message: '' as const,
    result: { name: '外高桥', memo },
  })
  const { form } = await (await startApp()).openForm(load(''))
  await vi.waitFor(() => expect(form.data.name).toBe('外高桥'))
  form.data.name = '洋山'
  await stored()
  const { form: again } = await (await startApp()).openForm(load('夜间不收货'))
  await vi.waitFor(() => expect(again.data).toEqual({ name: '洋山', memo: '夜间不收货' }))
})

it('is offered to nobody else', async () => {
  const { form } = await (await startApp()).openForm()
  form.data.name = '洋山'
  await stored()
  setItem('userId', '20002')
  expect((await (await startApp()).openForm()).form.data.name).toBe('')
})

it('is not kept after the logout', async () => {
  const { form } = await (await startApp()).openForm()
  form.data.name = '洋山'
  await stored()
  delItem('userId')
  await endSession()
  await forgetDatabases()
  setItem('userId', '20001')
  expect((await (await startApp()).openForm()).form.data.name).toBe('')
})
