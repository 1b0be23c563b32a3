import type { Confirmation } from '@/hooks/useConfirm'
import type { Submitter } from '@/hooks/useSubmit'
import { showToast } from '@/shell/feedback'
import type { Register } from './register'

const confirmation = { title: '删除', desc: '您确认要删除该记录吗？' }
const refusal = {
  title: '无法删除',
  desc: '存在与其他单据的关联关系，（如删除则会导致商品成本库存信息丢失、商品物流钱流来源丢失等问题），须删除其他关联单据后，方可执行删除操作。',
}

/** True when nothing depends on the record. Otherwise the user has read `notice`, with what is in the way. */
export async function isUnused<Row extends object>(
  register: Register<Row>,
  row: Row,
  notice: Confirmation,
  { confirm, send }: Submitter,
) {
  const checked = await send(() => register.checkDelete(row), { waitText: '正在操作' })
  if (!checked) return false
  const { isCheck, forcedEditResultDetailVOS } = checked.result
  if (!isCheck)
    await confirm({
      ...notice,
      inTheWay: forcedEditResultDetailVOS ?? [],
      inTheWayTitle: register.inTheWayTitle,
    })
  return isCheck
}

/** Asks before a record is deleted, or lists the documents in the way. True when it is gone. */
export async function removeRecord<Row extends object>(
  register: Register<Row>,
  row: Row,
  submitter: Submitter,
  readAgain?: () => unknown,
) {
  if (!(await isUnused(register, row, refusal, submitter)) || !(await submitter.confirm(confirmation)))
    return false
  if (!(await submitter.send(() => register.remove(row), { waitText: '正在删除', readAgain }))) return false
  showToast('删除成功')
  return true
}
