/*
 * Runs the sales reports and the offer sheet through their public calls against a fresh sandbox.
 * Each test begins with start, which signs in the salesperson and offers a report helper, and then
 * switches user with actAs to decide or to be refused. What the tests pin down is how versions,
 * rights and the weight on the sheet depend on one another.
 */
import { expect, test } from 'vitest'
import * as reports from '@/api/erp/offerReport'
import * as offerSheet from '@/api/erp/offerSheet'
import { done, startSandbox } from '../testing.ts'
import { booksOf } from './state.ts'

/**
 * User ids from the sandbox's own data. The tests count on the first being allowed to decide and
 * the second to report.
 */
const [SHEN, LIN, ZHOU, MA] = ['20001', '20002', '20003', '20005']

const readSheet = async () => (await done(offerSheet.load({ goodsName: '' })))!
const listOwn = async (reportApprovalStatus = 0) =>
  (await done(
    reports.listOwn({ orderBy: '', reportApprovalStatus, reportDateStart: '', reportDateEnd: '' }),
  ))!.list

/** The salesperson, who can report everything that is left of the sheet's first row. */
async function start() {
  const sandbox = startSandbox(LIN)
  const row = (await readSheet()).offerList[0]!
  const { id: customerId } = booksOf(sandbox.state, '601').customers[0]!
  // Asks for all that is left, so that two approvals are bound to exceed it.
  const goodsListDto = [{ id: row.id, reportNumber: row.offerFormGoodsAmount, reportAmount: '60' }]
  const body = {
    id: '',
    version: '' as const,
    customerId,
    customerName: '',
    memo: '',
    reportNumber: 0,
    reportAmount: 0,
    goodsListDto,
  }
  // The newest report stands first in the list, so its id is found there. The version is loaded
  // afresh, because decide and an edit both demand the current one.
  async function report() {
    await done(reports.save(body))
    const { id, version } = await done(reports.load((await listOwn())[0]!.id))
    return { id, version, approvalRemark: '' }
  }
  return { ...sandbox, row, body, report }
}

test('only an approval lowers the sheet, once, and may take it below zero', async () => {
  const { actAs, row, report } = await start()
  const [first, second, third] = [await report(), await report(), await report()]
  actAs(SHEN)
  // Read before any decision, to serve below as the edit that has become outdated.
  const before = await readSheet()
  await done(reports.decide({ ...first, auditStatus: 20 }))
  await done(reports.decide({ ...second, auditStatus: 30 }))
  expect((await reports.decide({ ...second, auditStatus: 30 })).message).toBe('该提报已审核')
  await done(reports.decide({ ...third, auditStatus: 30 }))
  // One rejection and two approvals of the full weight W leave W - 2W = -W. Had the repeated
  // decision counted, it would be -2W.
  expect((await readSheet()).offerList[0]).toMatchObject({
    offerFormGoodsAmount: -row.offerFormGoodsAmount!,
  })

  const staleEdit = { offerId: before.offerId, version: before.version, dto: before.offerList, ids: [] }
  expect((await offerSheet.save(staleEdit)).message).toContain('已被他人修改')
  actAs(LIN)
  // Tab 3 lists the rejected reports, and the first was the only one rejected.
  expect((await listOwn(3))[0]!.id).toBe(first.id)
})

test('an edited report is not approved as it was before', async () => {
  const { actAs, body, report } = await start()
  const key = await report()
  // The edit uses up the version in key, so the approval below arrives with an old one.
  await done(reports.save({ ...body, ...key, memo: '改为自提' }))
  actAs(SHEN)
  expect((await reports.decide({ ...key, auditStatus: 30 })).message).toContain('已被他人修改')
})

test('nobody decides, edits or reads beyond his rights', async () => {
  const { actAs, body, report } = await start()
  const key = await report()
  const { offerId, version } = await readSheet()
  // Functions rather than promises, so that each call starts only after actAs has switched the
  // user.
  const attempts = [
    [LIN, () => reports.decide({ ...key, auditStatus: 30 })],
    [LIN, () => offerSheet.save({ offerId, version, dto: [], ids: [] })],
    [SHEN, () => reports.save({ ...body, ...key })],
    [ZHOU, () => reports.load(key.id)],
    [ZHOU, () => offerSheet.load({ goodsName: '' })],
    [MA, () => reports.load(key.id)],
  ] as const
  for (const [userId, attempt] of attempts) {
    actAs(userId)
    expect((await attempt()).code).not.toBe(200)
  }
})
