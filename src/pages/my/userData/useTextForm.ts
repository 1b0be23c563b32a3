import * as account from '@/api/uac/account'
import { ProfilePart } from '@/api/uac/account'
import { useForm, type SaveSteps } from '@/hooks/useForm'

/** The form of one text of the profile. */
export const useTextForm = (
  field: 'nickName' | 'groupPosition' | 'selfSignature',
  text: string,
  steps: Pick<SaveSteps<{ text: string }, null>, 'checks'>,
) =>
  useForm({
    create: () => ({ text }),
    save: data => account.modify({ type: ProfilePart.basics, [field]: data.text }),
    creates: false,
    savedText: '修改成功',
    ...steps,
  })
