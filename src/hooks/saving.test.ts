import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { heldGateway, noticeText, onPage, settled } from '../../testing/page'
import { useForm, type FormOptions } from './useForm'
import { useGuard } from './useGuard'
import { reportNumberField } from './useFieldCheck'
import { useSubmit, type Submitter } from './useSubmit'
import { useUpload } from './useWait'

const { confirm } = vi.hoisted(() => ({ confirm: vi.fn<(confirmation: object) => Promise<boolean>>() }))
vi.mock('./useConfirm', () => ({ useConfirm: () => confirm }))
beforeEach(() => void confirm.mockReset())

describe('a guard', () => {
  it('stops the same action twice, lets another run, and is free again after a failure', async () => {
    const { asked, request } = heldGateway()
    const [{ run, isBusy }] = onPage(useGuard)
    const follow = () => run(request, 'follow').catch(() => {})
    void follow()
    void follow()
    void run(request, 'agree')
    expect([asked.length, noticeText()]).toEqual([2, undefined])
    await asked[0]!.fail()
    expect(isBusy.value).toBe(true)
    void follow()
    expect(asked).toHaveLength(3)
  })

  it('answers a later tap that it drops', () => {
    const { asked, request } = heldGateway()
    const [{ run }] = onPage(useGuard)
    void run(request)
    vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 1000)
    void run(request)
    expect([asked.length, noticeText()]).toEqual([1, '正在处理，请稍候'])
  })
})

describe('what creates a record', () => {
  function start() {
    const { asked, request } = heldGateway()
    const readAgain = vi.fn()
    const [{ send }] = onPage(useSubmit)
    const copy = (row = 'first row') => (void send(request, { creates: row, readAgain }), settled())
    return { asked, copy, readAgain }
  }

  it.each([
    ['no answer', 0, true],
    ['a proxy’s timeout', 504, true],
    ['an expired login', 401, false],
  ])('after %s (%i) is in doubt: %s', async (_, status, isInDoubt) => {
    const { asked, copy, readAgain } = start()
    await copy()
    // The line has broken since.
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    await asked[0]!.fail(status)
    expect(noticeText()?.includes('可能已经保存') ?? false).toBe(isInDoubt)
    expect(readAgain).toHaveBeenCalledTimes(Number(isInDoubt))
    confirm.mockResolvedValue(false)
    await copy()
    expect(asked).toHaveLength(isInDoubt ? 1 : 2)
  })

  it('reads again what it is about when it is refused', async () => {
    const { asked, copy, readAgain } = start()
    await copy()
    await asked[0]!.refuse('数据已被他人修改')
    expect([noticeText(), readAgain.mock.calls.length]).toEqual(['数据已被他人修改', 1])
  })

  it('stays in doubt until a try is accepted, and for its own row only', async () => {
    const { asked, copy } = start()
    confirm.mockResolvedValue(true)
    await copy()
    await asked[0]!.fail()
    await copy('second row')
    await asked[1]!.accept(null)
    expect(confirm).not.toHaveBeenCalled()
    await copy()
    await asked[2]!.fail(401)
    await copy()
    await asked[3]!.refuse()
    await copy()
    await asked[4]!.accept(null)
    await copy()
    expect([asked.length, confirm.mock.calls.length]).toEqual([6, 3])
  })
})

it('a page waits until the last of its requests has ended', async () => {
  const { asked, request } = heldGateway()
  const [{ send, isWaiting }] = onPage(useSubmit)
  void send(request)
  void send(request)
  await asked[1]!.accept(null)
  expect(isWaiting.value).toBe(true)
  await asked[0]!.accept(null)
  expect(isWaiting.value).toBe(false)
})

describe('a form', () => {
  type Data = { name: string }

  async function start(options: Partial<FormOptions<Data, unknown, Data>> = {}) {
    const { asked, request } = heldGateway()
    const afterSave = vi.fn()
    const isUnreadable = ref(false)
    const [form] = onPage(() => {
      reportNumberField(() => isUnreadable.value)
      return useForm({ create: () => ({ name: '' }), save: request, afterSave, ...options })
    })
    await settled()
    const tapSave = () => (void form.submit(), settled())
    return { form, saves: asked, afterSave, isUnreadable, tapSave }
  }

  it('is not saved while a number field holds no number', async () => {
    const { saves, isUnreadable, tapSave } = await start()
    isUnreadable.value = true
    await tapSave()
    expect([saves.length, noticeText()]).toEqual([0, '请输入正确的数字'])
    isUnreadable.value = false
    await tapSave()
    expect(saves).toHaveLength(1)
  })

  it('names a number that is none before a check of what it amounts to', async () => {
    const { isUnreadable, tapSave } = await start({ checks: [() => '数量需要大于0'] })
    isUnreadable.value = true
    await tapSave()
    expect(noticeText()).toBe('请输入正确的数字')
  })

  it('is not saved without a picture that is on its way, and can be left when that is slow', async () => {
    const [uploads, saves] = [heldGateway(), heldGateway()]
    const [{ upload, form }, page] = onPage(() => ({
      upload: useUpload(),
      form: useForm({ create: () => ({ name: '' }), save: saves.request }),
    }))
    const isHeld = () => [...page.hooks.back].some(hook => hook('backbutton'))
    await settled()
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    void upload(uploads.request, '上传中')
    expect(isHeld()).toBe(true)
    vi.advanceTimersByTime(10_000)
    vi.useRealTimers()
    expect(isHeld()).toBe(false)
    await form.submit()
    expect([saves.asked.length, noticeText()]).toEqual([0, '图片正在上传，请稍候'])
    await uploads.asked[0]!.accept(null)
    void form.submit()
    await settled()
    expect(saves.asked).toHaveLength(1)
  })

  it('is not saved before its record is there', async () => {
    const { asked: loads, request: load } = heldGateway<Data>()
    const { form, saves, tapSave } = await start({ load })
    await tapSave()
    await loads[0]!.refuse()
    await tapSave()
    expect(saves).toHaveLength(0)
    void form.load()
    await loads[1]!.accept({ name: '外高桥冷库' })
    await tapSave()
    expect([saves.length, form.data.name, form.isChanged]).toEqual([1, '外高桥冷库', false])
  })

  it('keeps what was typed through a refusal, and saves once however often it is tapped', async () => {
    const { form, saves, afterSave, tapSave } = await start()
    form.data.name = '洋山冷库'
    await tapSave()
    await saves[0]!.refuse('名称重复')
    expect([noticeText(), form.data.name, form.isChanged]).toEqual(['名称重复', '洋山冷库', true])
    expect(afterSave).not.toHaveBeenCalled()
    await tapSave()
    await tapSave()
    await saves[1]!.accept(null)
    await tapSave()
    expect([saves.length, afterSave.mock.calls.length, form.isChanged]).toEqual([2, 1, false])
  })

  it('of a new record asks before it is sent again, when the first answer was lost', async () => {
    const { saves, tapSave } = await start()
    await tapSave()
    await saves[0]!.fail()
    confirm.mockResolvedValue(false)
    await tapSave()
    expect(saves).toHaveLength(1)
  })

  describe('on a saved record', () => {
    const ours = { name: '外高桥冷库', memo: '' }

    /** The record was read once, and the user has typed a name. */
    async function startTyped(options: object = {}) {
      const { asked: loads, request: load } = heldGateway<typeof ours>()
      const page = await start({ create: () => ({ name: '', memo: '' }), load, ...options } as object)
      await loads[0]!.accept(ours)
      await settled()
      page.form.data.name = '洋山冷库'
      return { ...page, loads }
    }

    it('after a refusal has the newest record below what was typed, and is saved when the user agrees', async () => {
      const force = { title: '强制修改' }
      const { form, saves, loads, afterSave, tapSave } = await startTyped({
        beforeSave: (_: object, submitter: Submitter) => submitter.confirm(force),
      })
      confirm.mockResolvedValue(true)
      await tapSave()
      await saves[0]!.refuse('数据已被他人修改')
      await loads[1]!.accept({ ...ours, memo: '夜间不收货' })
      await settled()
      expect(confirm.mock.calls).toMatchObject([[force], [{ subTitle: '数据已被他人修改' }]])
      expect(form.data).toEqual({ name: '洋山冷库', memo: '夜间不收货' })
      await saves[1]!.accept(null)
      expect(afterSave).toHaveBeenCalledOnce()
    })

    it('only tells the reason of a refusal when nothing has changed', async () => {
      const { saves, loads, tapSave } = await startTyped()
      await tapSave()
      await saves[0]!.refuse('名称重复')
      await loads[1]!.accept(ours)
      expect([noticeText(), confirm.mock.calls.length]).toEqual(['名称重复', 0])
    })

    it.each([
      ['is left when the record shows it saved', { name: '洋山冷库', memo: '' }, true, 1, 1],
      ['can be sent again when it has not arrived', ours, true, 2, 0],
      [
        'is not taken for saved while the record lacks what it should do',
        { name: '洋山冷库', memo: '' },
        false,
        1,
        0,
      ],
    ])('without an answer %s', async (_, record, isDone, sent, left) => {
      const { saves, loads, afterSave, tapSave } = await startTyped({ isDoneIn: () => isDone })
      confirm.mockResolvedValue(false)
      await tapSave()
      await saves[0]!.fail()
      await loads[1]!.fail()
      expect(noticeText()).toContain('可能已经保存')
      await tapSave()
      await loads[2]!.accept(record)
      await settled()
      expect([saves.length, afterSave.mock.calls.length]).toEqual([sent, left])
    })

    it.each([
      ['unasked', 2, 0],
      ['after a question when a colleague has saved, too', 3, 1],
    ])('what is typed after a save that has arrived goes on top of it, %s', async (_, version, questions) => {
      const { form, saves, loads, tapSave } = await startTyped()
      Object.assign(form.data, { version: 1 })
      await form.markUnchanged()
      form.data.name = '洋山二库'
      await tapSave()
      await saves[0]!.fail()
      await loads[1]!.fail()
      Object.assign(form.data, { memo: '夜间不收货' })
      confirm.mockResolvedValue(true)
      await tapSave()
      await loads[2]!.accept({ name: '洋山二库', memo: '', version } as never)
      await settled()
      expect([saves.length, confirm.mock.calls.length]).toEqual([2, questions])
      expect(form.data).toEqual({ name: '洋山二库', memo: '夜间不收货', version })
    })
  })
})
