import { showToast } from '@/shell/feedback'
import type { Ask } from '../archives/useRecordForm'
import type { Register } from './register'

const question = { title: '删除', desc: '您确认要删除该记录吗？' }
const refusal = {
  title: '无法删除',
  desc: '存在与其他单据的关联关系，（如删除则会导致商品成本库存信息丢失、商品物流钱流来源丢失等问题），须删除其他关联单据后，方可执行删除操作。',
}

/** Asks before a record is deleted, or lists the documents in the way. True when it is gone. */
export async function removeRecord<Row extends object>(register: Register<Row>, row: Row, ask: Ask) {
  const checked = await register.checkDelete(row)
  if (checked.code !== 200) return void showToast(checked.message)
  const { isCheck, forcedEditResultDetailVOS = [] } = checked.result
  if (!isCheck) return void (await ask(refusal, forcedEditResultDetailVOS))
  if (!(await ask(question))) return
  const { code, message } = await register.remove(row)
  showToast(code === 200 ? '删除成功' : message)
  return code === 200
}
