/** What the forms of all registers check and ask before they save. */
import { acceptedWith, FOR_CALLER, type ApiEnvelope } from '@/api/envelope'
import type { Submitter } from '@/hooks/useSubmit'
import { demand } from '@/utils/checks'

/** A number is required only of a user who gives it himself. */
export const demandNumber = <Field extends string>(isNumbered: boolean, field: Field, reason: string) =>
  isNumbered ? () => undefined : demand(field, reason)

export const changeConfirmation = (noun: string) => ({ title: '编辑', desc: `您确认要编辑${noun}的信息吗？` })

/** The step before the save of a register that asks only whether an edit is meant. */
export const confirmChange =
  (noun: string) =>
  ({ id }: { id?: string }, { confirm }: Submitter) =>
    !id || confirm(changeConfirmation(noun))

export const changeRefusal = {
  title: '无法修改',
  desc: '修改的内容存在与其他单据的关联关系，修改后，会导致关联单据的内容不准（如商品数量、结算金额等数据），须先行修改其他关联单据内容，方可执行修改操作。',
}

/** Makes "this name exists already" a result instead of a refusal. */
export async function readSameName(
  request: Promise<ApiEnvelope>,
): Promise<ApiEnvelope<{ isSameName: boolean }>> {
  const answer = await request
  if (answer.code === FOR_CALLER) return acceptedWith({ isSameName: true })
  return { ...answer, result: { isSameName: false } }
}
