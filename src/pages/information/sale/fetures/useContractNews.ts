import { computed, watch, type Ref } from 'vue'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import type { FuturesSale } from '@/api/erp/futuresSale'
import type { DocumentForm } from '../../documents/useDocumentForm'
import { isPosted } from '../../documents/rules/modes'
import { accepted } from '@/utils/refusals'
import { joinFacts, offerPapers, takeFacts } from './formRules'

/** A posted sale hears what its contracts have gained since it was written: containers, dates and papers. */
export function useContractNews(form: DocumentForm<FuturesSale>, contracts: Ref<FuturesPurchase[]>) {
  watch(
    () => (form.state === 'ready' && isPosted(form.mode) ? form.data.purchaseOrderId : ''),
    async ids => {
      const requests = (ids || '').split(',').filter(Boolean).map(futuresPurchase.load)
      const answers = await Promise.all(requests.map(request => accepted(request, { isSilent: true })))
      contracts.value = answers.flatMap(answer => (answer ? [answer.result] : []))
      const { isChanged } = form
      Object.assign(form.data, takeFacts(form.data, contracts.value))
      if (!isChanged) await form.markUnchanged()
    },
    { immediate: true },
  )

  return computed(() => ({
    ...joinFacts(contracts.value),
    // One that was taken out of the sale is not put back unasked.
    ...offerPapers(form.data, contracts.value),
  }))
}
