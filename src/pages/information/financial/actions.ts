import { SettlementStatus, type SettlementDetail } from '@/api/erp/settlement'
import { showToast } from '@/shell/feedback'
import { buildRoute } from '@/shell/routes'
import { deletes, forceChange, forceDelete, goesBack, opens, type Action } from '../documents/actions'
import { confirmDeleteDraft } from '../documents/confirmations'
import { LEAVE_MS, type SettlementKind } from './kinds'

/** What can be done with a saved one. Collections are gated by the codes of payments, too. */
export function actionsOf(
  { api, form, isReverseLast }: SettlementKind,
  { id, version, settlementStatus }: SettlementDetail,
): Action[] {
  const edit = { icon: 'icon-bianji2', run: opens(buildRoute(form, { id })) }
  const remove = {
    icon: 'icon-shanchu4',
    run: deletes(() => api.remove({ deletedDtos: [{ id, version }] }), goesBack(LEAVE_MS)),
  }
  if (Number(settlementStatus) === SettlementStatus.draft)
    return [
      { ...remove, name: '删除', confirmation: confirmDeleteDraft },
      { ...edit, name: '修改' },
    ]

  const removeByForce: Action = { ...forceDelete, ...remove, permission: 'erp:payment:deleteFmPaymentByIds' }
  if (Number(settlementStatus) === SettlementStatus.reversed) return [removeByForce]

  const reverse: Action = {
    name: '红冲',
    icon: 'icon-hongchong',
    permission: 'erp:payment:rollBackFmPayment',
    confirmation: {
      title: '红冲',
      subTitle: '您确认要红冲单据吗？',
      desc: '红冲后，会造成成本不准，且将产生和原单据一样的红字冲销单据，原单钱流数据将回溯，是否确认红冲？',
    },
    async run({ send, page }) {
      if (!(await send(() => api.reverse({ id, version }), { waitText: '正在操作' }))) return
      showToast('红冲成功')
      await page.backAfter(LEAVE_MS)
    },
  }
  const changeByForce: Action = { ...forceChange, ...edit, permission: 'erp:payment:forceOperateFmPayment' }
  return isReverseLast ? [changeByForce, removeByForce, reverse] : [changeByForce, reverse, removeByForce]
}
