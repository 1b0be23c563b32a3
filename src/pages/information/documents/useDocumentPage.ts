import { computed, ref } from 'vue'
import { useRecord } from '@/hooks/useRecord'
import { useSubmit } from '@/hooks/useSubmit'
import { showToast } from '@/shell/feedback'
import { canOpen, navigateTo } from '@/shell/navigation'
import { onShow, usePage } from '@/shell/page'
import type { Action, PageKind, ShownDocument } from './pageKind'
import { removeQuestions } from './questions'

/** The document that the route names, read anew each time the page is shown, and what the user may do with it. */
export function useDocumentPage(kind: PageKind) {
  const page = usePage()
  const { id = '' } = page.query
  const routes = kind.routesOf(id)

  const doc = ref<ShownDocument>()
  const { state, load: loadDocument } = useRecord(
    () => kind.load(id),
    record => {
      for (const line of record.goodsInfo) line.isMore = false
      doc.value = record
    },
  )
  const settlements = ref<unknown[]>([])
  const { load: loadSettlements } = useRecord(
    () => kind.loadSettlements(id),
    rows => (settlements.value = rows),
  )
  const load = () => Promise.all([loadDocument(), loadSettlements()])
  onShow(load)

  const { run, send, confirm } = useSubmit()
  const waitText = '正在操作'

  async function remove(scenes: 1 | 2) {
    const answer = await send(() => kind.remove({ id, version: doc.value?.version, scenes }), { waitText })
    if (!answer) return
    const { hasError, associateDocumentInfo } = answer.result ?? {}
    if (hasError) return confirm({ ...removeQuestions.inTheWay, inTheWay: associateDocumentInfo ?? [] })
    showToast('删除成功')
    // The page of a document that is gone leaves the stack.
    return page.pathsBelow()[0] === kind.listRoute ? page.back() : page.redirect(kind.listRoute)
  }

  async function copy() {
    const isCopied = await send(() => kind.copy!(id), { creates: true, waitText })
    if (isCopied && page.isShown()) await navigateTo(kind.listRoute)
  }

  const isMoreOpen = ref(false)
  const work: { [action in Action]?: () => unknown } = {
    more: () => (isMoreOpen.value = !isMoreOpen.value),
    del: () => remove(1),
    forceDel: () => remove(2),
    copy,
    settle: () => page.redirect(routes.settle!),
  }

  const act = (action: Action) =>
    run(async () => {
      const question = kind.questions[action]
      if (question && !(await confirm(question))) return
      await (work[action] ?? (() => navigateTo(routes[action]!)))()
    })

  /** What leads to a page that does not exist is not offered. */
  const actions = computed(() =>
    doc.value ? kind.actionsOf(doc.value).filter(action => !routes[action] || canOpen(routes[action])) : [],
  )

  return { id, doc, settlements, state, load, actions, isMoreOpen, act }
}
