import * as certification from '@/api/uac/certification'
import type { Route } from '@/pages'
import { showFault } from '@/hooks/showFault'
import { useFieldCheck } from '@/hooks/useFieldCheck'
import { useForm } from '@/hooks/useForm'
import { emit, useEvent } from '@/shell/events'
import { usePage } from '@/shell/page'
import { findFault, type Check } from '@/utils/checks'
import { jump } from '@/utils/navigate'
import { forget, wizardPages } from './wizard'

type Request = certification.GroupIdentifyRequest

interface Step<Data> {
  create: () => Data
  /** The same for submitting and for going on. */
  checks?: Check<Data>[]
  toRequest: (data: Data) => Request | Promise<Request>
  waitText?: string
}

const isStep = (path: string) => Object.values<string>(wizardPages).includes(path)

/** The form of a step. Any step can submit: the wizard then ends on the status page, however many stand above it. */
export function useWizardStep<Data extends object>({ toRequest, checks = [], ...step }: Step<Data>) {
  const page = usePage()
  const finish = () => page.backTo(wizardPages.status)
  const checkFields = useFieldCheck()
  const form = useForm({
    ...step,
    checks,
    save: async data => certification.submit(await toRequest(data)),
    creates: false,
    savedText: '提交成功！',
    async afterSave() {
      forget()
      const below = page.pathsBelow()
      // After a restart of the app the status page is missing: the lowest step makes way for it.
      const others = below.includes(wizardPages.status) ? 0 : below.findLastIndex(isStep) + 1
      if (others) await page.back(others)
      if (others || !(await finish())) emit('certificationSubmitted')
    },
  })
  // An earlier submission is through, which the user had left: this step has nothing to add to any more.
  useEvent('certificationSubmitted', () => page.isShown() && finish())

  /** Opens the next step when this one is whole; `handOver` stores what that one needs. */
  function goOn(next: Route, handOver: (data: Data) => unknown) {
    const fault = checkFields() ?? findFault(checks, form.data)
    if (fault) return showFault(fault)
    handOver(form.data)
    jump(next)
  }

  return { form, goOn }
}
