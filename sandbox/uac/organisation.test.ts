import { describe, expect, it } from 'vitest'
import type { ApiEnvelope } from '@/api/envelope'
import { SaveScenes } from '@/api/erp/documents'
import * as goods from '@/api/erp/goods'
import * as salesOrder from '@/api/erp/salesOrder'
import * as storage from '@/api/erp/storage'
import * as account from '@/api/uac/account'
import * as certification from '@/api/uac/certification'
import * as group from '@/api/uac/group'
import * as members from '@/api/uac/groupMembers'
import * as roles from '@/api/uac/roles'
import * as user from '@/api/uac/user'
import { routes } from '@/pages'
import { debtOf } from '../erp/money.ts'
import { booksOf } from '../erp/state.ts'
import { done, NOON, startSandbox } from '../testing.ts'
import { ALL_URLS } from './catalog.ts'
import { REVIEW_MS } from './certification.ts'
import { JOIN_EXPIRES_MS } from './companies.ts'

const [OWNER, SELLER, BUYER, RIVAL] = ['20001', '20002', '20003', '20005']
const [UNCERTIFIED, FREE, ALSO_FREE, APPLICANT] = ['20010', '20011', '20012', '20014']
const NO_RIGHT = '您没有此操作的权限'

const refusal = async (answer: Promise<ApiEnvelope>) => (await answer).message
const mine = async () => (await done(group.loadMine())).myGroup!
const roleId = async (roleName: string) => (await done(roles.list({ roleName, type: 1 })))[0]!.id
const people = async (type: members.ListType) => (await done(members.list({ type, keyword: '' }))).list
const found = (groupName: string) => group.save({ groupName, groupFaceUrl: '/face.png', memo: null })

async function login() {
  const { loginAuthDto, menuList, authCodeSet } = await done(user.loginAfter())
  const pages = menuList.flatMap(({ subMenu = [] }) => subMenu.map(({ name }) => name))
  return { groupId: loginAuthDto.groupId, pages, codes: authCodeSet }
}

it('offers rights only to pages that the app has', () => {
  expect(ALL_URLS.filter(url => !routes.has(url))).toEqual([])
})

describe('membership', () => {
  it('goes from a search to a role, whose rights reach the member at the next load', async () => {
    const { actAs } = startSandbox(FREE)
    expect(await login()).toEqual({ groupId: '', pages: [], codes: [] })
    expect(await refusal(found('沪东冻品贸易有限公司'))).toBe('组织名称已存在')
    expect(await refusal(found('柯素客服'))).toBe('该名称不能使用')
    await done(found('钱塘冻品'))
    expect((await login()).pages).toContain('角色配置')
    await done(roles.add({ id: null, roleName: '仓管' }))
    const keeper = await roleId('仓管')

    actAs(ALSO_FREE)
    const { list } = await done(group.search({ keyword: '吴倩' }))
    expect(list).toMatchObject([{ groupName: '钱塘冻品' }])
    const groupId = list[0]!.id
    await done(group.askToJoin({ groupId }))
    expect(await refusal(group.askToJoin({ groupId: '601' }))).toContain('请先取消申请')
    await done(group.withdraw({ groupId }))
    expect((await done(user.loadProfile(ALSO_FREE))).hasApplyJoinGroup).toBe(false)
    await done(group.askToJoin({ groupId }))

    actAs(FREE)
    await done(members.reviewJoin({ userId: ALSO_FREE, roleId: keeper, isApproved: 1 }))
    expect(await people(2)).toEqual([])
    const menuIdList = ['/pages/information/store/index', '/pages/information/store/query/index']
    await done(roles.bindMenus({ roleId: keeper, menuIdList }))
    await done(roles.bindActions({ roleId: keeper, actionIdList: [menuIdList[0]!, 'uac:group:save'] }))
    expect(await refusal(roles.remove({ id: keeper, roleName: '仓管' }))).toContain('还有成员')

    actAs(ALSO_FREE)
    expect(await login()).toEqual({ groupId, pages: ['库存查询'], codes: ['uac:group:save'] })
    const record = await mine()
    await done(group.save({ ...record, memo: '杭州冻品' }))
    expect(await refusal(group.save(record))).toContain('已被他人修改')
  })

  it('lets a request to join expire', async () => {
    let now = NOON
    const { actAs } = startSandbox(APPLICANT, () => now)
    expect((await done(group.loadMine())).myGroupApplyVoList).toMatchObject([{ id: '601' }])
    now += JOIN_EXPIRES_MS
    expect((await done(group.loadMine())).myGroupApplyVoList).toEqual([])
    actAs(OWNER)
    expect(await refusal(members.reviewJoin({ userId: APPLICANT, roleId: '', isApproved: 1 }))).toContain(
      '申请不存在',
    )
  })

  it('keeps a member in until the quit is approved, and hands the documents over', async () => {
    const { state, actAs } = startSandbox(SELLER)
    const { trades, settlements } = booksOf(state, '601')
    const countOf = (userId: string) =>
      [...trades, ...settlements].filter(document => document.businessUserId === userId).length
    const [sold, bought] = [countOf(SELLER), countOf(BUYER)]
    expect(sold).toBeGreaterThan(0)
    const quit = () => group.askToQuit({ groupId: '601', isApproved: 1, version: 0 })
    const review = (isApproved: members.Verdict, associateId: string | 0) =>
      members.reviewQuit({ groupId: '601', userId: SELLER, version: 1, isApproved, associateId })
    await done(quit())
    expect(await refusal(quit())).toContain('请等待审核')
    actAs(OWNER)
    expect(await refusal(quit())).toContain('创建者不能退出')
    await done(review(0, 0))
    expect(await refusal(review(1, 0))).toContain('申请不存在')
    actAs(SELLER)
    await done(quit())
    actAs(OWNER)
    expect(await refusal(review(1, RIVAL))).toBe('交接人不在组织中')
    const report = booksOf(state, '601').offerReports.find(({ userId }) => userId === SELLER)
    await done(review(1, BUYER))
    expect([countOf(SELLER), countOf(BUYER), report?.userId]).toEqual([0, sold + bought, BUYER])
    actAs(SELLER)
    expect(await login()).toEqual({ groupId: '', pages: [], codes: [] })
  })

  it('leaves the documents of a removed member as they are, so that others can go on with them', async () => {
    const { state } = startSandbox(OWNER)
    const { trades } = booksOf(state, '601')
    const sale = trades.findLast(trade => trade.category === 'sale' && trade.businessUserId === SELLER)!
    await done(members.remove({ userId: SELLER }))
    const order = await done(salesOrder.load(sale.id))
    const memo = '地址有误，已改'
    await done(salesOrder.save({ ...order, memo, scenes: SaveScenes.forceChange }))
    expect(sale).toMatchObject({ memo, businessUserId: SELLER })
    await done(salesOrder.save({ ...order, id: undefined, version: undefined, scenes: SaveScenes.newDraft }))
    expect(trades.at(-1)).toMatchObject({ businessUserName: sale.businessUserName })
    const other = { ...order, orderBusinessUserId: RIVAL, version: sale.version }
    expect(await refusal(salesOrder.save({ ...other, scenes: SaveScenes.forceChange }))).toBe('请选择业务员')
  })

  it('swaps the roles at a transfer, and at the end frees everybody and leaves the creator the registers', async () => {
    const { state, actAs } = startSandbox(OWNER)
    await done(group.transfer({ userId: SELLER, nickName: '', version: (await mine()).version }))
    expect((await login()).pages).not.toContain('人员管理')
    expect(await refusal(group.dissolve())).toContain('只有组织创建者')
    actAs(SELLER)
    expect((await people(1)).slice(0, 2).map(row => row.roleName)).toEqual(['销售员', '创建者'])
    const goodsCount = booksOf(state, '601').goods.length
    await done(group.dissolve())
    for (const userId of [OWNER, SELLER, APPLICANT])
      expect(await done(user.loadProfile(userId))).toMatchObject({ groupId: '', hasApplyJoinGroup: false })
    expect(await refusal(storage.list({} as never))).toBe('您还未加入组织')

    await done(found('晓燕冻品'))
    const stock = (await done(goods.list({ pageSize: 100, currentWeight: 1 }))).erpArchivesGoodsCenterVoList!
      .list
    expect(stock.map(row => row.currentWeight)).toEqual(Array(goodsCount).fill(0))
    const books = booksOf(state, (await login()).groupId)
    expect(new Set(books.customers.map(({ id }) => debtOf(books, id)))).toEqual(new Set([0]))
    expect([books.trades, books.suppliers]).toEqual([[], []])
  })

  it('refuses what a role may not do, and what belongs to another organisation', async () => {
    const { actAs } = startSandbox(OWNER)
    const [creator, seller] = [await roleId('创建者'), await roleId('销售员')]
    expect(await refusal(members.giveRole({ userId: SELLER, roleId: creator }))).toContain('创建者角色')
    expect(await refusal(members.remove({ userId: OWNER }))).toContain('组织创建者')
    actAs(SELLER)
    for (const answer of [
      members.list({ type: 1, keyword: '' }),
      members.reviewJoin({ userId: APPLICANT, roleId: seller, isApproved: 1 }),
      roles.add({ id: null, roleName: '老板' }),
      roles.bindActions({ roleId: seller, actionIdList: ['uac:action:save'] }),
      certification.load(),
      group.save(await mine()),
    ])
      expect(await refusal(answer)).toBe(NO_RIGHT)
    actAs(RIVAL)
    expect(await refusal(members.remove({ userId: SELLER }))).toBe('该成员不在组织中')
    expect(await refusal(roles.bindMenus({ roleId: seller, menuIdList: [] }))).toContain('不存在')
    expect(await refusal(members.reviewJoin({ userId: APPLICANT, roleId: '', isApproved: 1 }))).toContain(
      '不存在',
    )
  })
})

it('certifies from nothing over a review to the grade that the papers earn', async () => {
  let now = NOON
  startSandbox(UNCERTIFIED, () => now)
  const legal = { legalName: '孙立强', legalIdentityNo: '37020219750101001X', legalIdentify: true }
  const submit = (types: number[], person = {}) =>
    certification.submit({
      identifyType: 1,
      groupAttachmentDTOS: types.map(attachmentType => ({
        attachmentType,
        baseAttachmentVOList: [{ url: '/a.jpg' }],
      })),
      ...person,
    })
  async function earn(...papers: Parameters<typeof submit>) {
    await done(submit(...papers))
    now += REVIEW_MS
    return (await mine()).groupGradeDesc
  }

  expect(await done(certification.load())).toBeNull()
  expect(await refusal(submit([10, 20, 40]))).toBe('请上传营业执照和法人证件')
  await done(submit([10, 20, 30]))
  expect(await refusal(submit([10, 20, 30]))).toContain('正在审核中')
  await done(certification.cancel({ version: (await done(certification.load()))!.version }))
  now += REVIEW_MS
  expect((await mine()).groupGrade).toBe(0)

  expect(await earn([10, 70, 80])).toBe('B')
  expect(await refusal(submit([10, 70, 80], legal))).toBe('法人未通过人脸认证')
  await done(account.openFaceCheck({ name: legal.legalName, idCard: legal.legalIdentityNo }))
  expect(await earn([10, 70, 80], legal)).toBe('BBB')
  expect(await earn([10, 70, 80, 110])).toBe('A')
  await earn([90, 100], { identifyType: '' })
  const onRecord = (await done(certification.load()))!.groupAttachmentVOS!
  expect(onRecord.map(({ attachmentType }) => attachmentType)).toEqual([10, 70, 80, 110, 90, 100])
  expect(await earn([10, 70, 80, 110, 120, 130, 140, 150, 160])).toBe('AAA')
})
