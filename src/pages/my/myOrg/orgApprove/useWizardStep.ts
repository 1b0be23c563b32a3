import * as certification from '@/api/uac/certification'
import { useSubmit } from '@/hooks/useSubmit'
import { showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { forget, wizardPages } from './wizard'

type Request = certification.GroupIdentifyRequest

/** Any step can submit. The wizard then ends on the status page, however many steps stand above it. */
export function useWizardStep() {
  const page = usePage()
  const submitter = useSubmit()

  const submit = (gather: () => Request | Promise<Request>, waitText?: string) =>
    submitter.run(async () => {
      if (!(await submitter.send(async () => certification.submit(await gather()), { waitText }))) return
      forget()
      showToast('提交成功！')
      await page.backTo(wizardPages.status)
    })

  return { ...submitter, submit }
}
