import type { Submitter } from '@/hooks/useSubmit'
import { showToast } from '@/shell/feedback'
import type { Register } from './register'

const question = { title: '删除', desc: '您确认要删除该记录吗？' }
const refusal = {
  title: '无法删除',
  desc: '存在与其他单据的关联关系，（如删除则会导致商品成本库存信息丢失、商品物流钱流来源丢失等问题），须删除其他关联单据后，方可执行删除操作。',
}

/** Asks before a record is deleted, or lists the documents in the way. True when it is gone. */
export async function removeRecord<Row extends object>(
  register: Register<Row>,
  row: Row,
  { confirm, send }: Submitter,
) {
  const waitText = '正在操作'
  const checked = await send(() => register.checkDelete(row), { waitText })
  if (!checked) return false
  const { isCheck, forcedEditResultDetailVOS: inTheWay = [] } = checked.result
  if (!isCheck) return confirm({ ...refusal, inTheWay }).then(() => false)
  if (!(await confirm(question)) || !(await send(() => register.remove(row), { waitText }))) return false
  showToast('删除成功')
  return true
}
