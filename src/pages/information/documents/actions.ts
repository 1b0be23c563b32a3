/** What a user can do on a detail page: one row an action. `ActionBar` shows and runs them. */
import type { ApiEnvelope } from '@/api/envelope'
import type { DocumentReply } from '@/api/erp/shared'
import type { Permission } from '@/api/uac/rights'
import type { Confirmation } from '@/hooks/useConfirm'
import type { Submitter } from '@/hooks/useSubmit'
import type { Route } from '@/pages'
import { showToast } from '@/shell/feedback'
import { navigateTo } from '@/shell/navigation'
import type { usePage } from '@/shell/page'
import { confirmChange, confirmForceDelete } from './confirmations'
import { showDocumentsInTheWay } from './reviewReply'

export type Run = (context: Submitter & { page: ReturnType<typeof usePage> }) => unknown

export interface Action {
  name: string
  /** Without one it is a button beside the icons. */
  icon?: string
  /** It stands in the row that "更多" unfolds. */
  isFurther?: boolean
  permission?: Permission
  /** Asked first. */
  confirmation?: Confirmation
  run: Run
}

/** The looks of the usual actions: `{ ...forceDelete, permission, run }`. */
export const deleteDraft = { name: '删除', icon: 'icon-qiangzhishanchu' }
export const editDraft = { name: '修改', icon: 'icon-qiangzhixiugai' }
export const forceDelete = {
  name: '强制删除',
  icon: 'icon-qiangzhishanchu',
  confirmation: confirmForceDelete,
}
export const forceChange = { name: '强制修改', icon: 'icon-qiangzhixiugai', confirmation: confirmChange }
export const giveBack = { name: '退货', icon: 'icon-tuihuo' }
export const copy = { name: '复制单据', icon: 'icon-fuzhi' }

/** Opens a route on top, unless the user is elsewhere by now. */
export const opens =
  (route: Route): Run =>
  ({ page }) =>
    page.isShown() && navigateTo(route)

export const replaces =
  (route: Route): Run =>
  ({ page }) =>
    page.redirect(route)

export const goesBack =
  (afterMs = 0): Run =>
  ({ page }) =>
    page.backAfter(afterMs)

/** Not back by several pages: a form that holds typed text may stand between. */
export const leavesFor =
  (list: Route): Run =>
  ({ page }) =>
    page.pathsBelow()[0] === list ? page.back() : page.redirect(list)

/** Deletes and goes on, or lists the documents in the way: over the gateway's reason, unless one is given. */
export const deletes =
  (request: () => Promise<ApiEnvelope<DocumentReply | null>>, next: Run, reason?: string): Run =>
  async context => {
    const answer = await context.send(request, { waitText: '正在操作' })
    if (!answer) return
    const refused = { title: '无法强制删除', ...(reason && { desc: reason }) }
    if (answer.result?.hasError) return showDocumentsInTheWay(answer.result, context.confirm, refused)
    showToast('删除成功')
    return next(context)
  }

export const copies =
  (request: () => Promise<ApiEnvelope>, next: Run, waitText = '正在操作'): Run =>
  async context =>
    (await context.send(request, { creates: true, waitText })) && next(context)
