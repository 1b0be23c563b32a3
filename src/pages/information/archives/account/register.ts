import type { PageResult } from '@/api/envelope'
import * as accountApi from '@/api/erp/account'
import type { AccountRow } from '@/api/erp/account'
import { Access } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'
import type { Register } from '../../lists/register'

const FORM = '/pages/information/archives/account/form'

const ICONS = new Map([
  ['现金', 'icon-xianjin'],
  ['微信', 'icon-weixinzhifu'],
  ['支付宝', 'icon-zhifubao'],
])

export const accounts: Register<AccountRow, PageResult<AccountRow>> = {
  name: '账户',
  idField: 'id',
  keywordField: 'keyword',
  hint: '请输入账户名称',
  chooserHint: '请输入账户名称',
  chooserButton: '确定',
  load: accountApi.list,
  rowsOf: result => result.list,
  toCard: row => ({
    icon: ICONS.get(row.accountName) ?? 'icon-yinxingqia002',
    name: row.accountName,
    note: row.accountCode,
    lines: [{ label: '账户余额（￥）：', value: row.accountDesc, isFigure: true }],
  }),
  newRoute: name => buildRoute(FORM, { title: '新增账户', name }),
  editRoute: ({ id }) => buildRoute(FORM, { type: Access.edit, title: '编辑账户', id }),
  checkDelete: ({ id, version }) => accountApi.checkDelete({ id, version }),
  remove: ({ id, version }) => accountApi.remove({ id, version }),
  canRemove: ({ isDeletable }) => isDeletable !== 0,
}
