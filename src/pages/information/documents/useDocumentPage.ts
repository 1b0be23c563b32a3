import { computed, ref } from 'vue'
import { useGuard } from '@/hooks/useGuard'
import { showLoading, showToast } from '@/shell/feedback'
import { canOpen, navigateBack, navigateTo, redirectTo, windows } from '@/shell/navigation'
import { onBackPress, onShow, usePage } from '@/shell/page'
import type { Action, PageKind, ShownDocument } from './pageKind'
import { removeQuestions } from './questions'
import { useQuestions } from './useQuestions'
import { useRecord } from './useRecord'

/** The document that the route names, read anew each time the page is shown, and what the user may do with it. */
export function useDocumentPage(kind: PageKind) {
  const { id = '' } = usePage().query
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

  const { isBusy, run } = useGuard()
  const { asked, ask } = useQuestions()
  // The page that is left when the answer comes must be this one.
  onBackPress(from => from === 'backbutton' && isBusy.value)

  /** The page of a document that is gone leaves the stack. */
  const leave = () =>
    windows.stack.at(-2)?.entry.path === kind.listRoute ? navigateBack() : redirectTo(kind.listRoute)

  async function remove(scenes: 1 | 2) {
    showLoading('正在操作')
    const { code, message, result } = await kind.remove({ id, version: doc.value?.version, scenes })
    if (code !== 200) return showToast(message)
    if (result?.hasError) return ask(removeQuestions.inTheWay, result.associateDocumentInfo ?? [])
    showToast('删除成功')
    return leave()
  }

  async function copy() {
    showLoading('正在操作')
    const { code, message } = await kind.copy!(id)
    return code === 200 ? navigateTo(kind.listRoute) : showToast(message)
  }

  const isMoreOpen = ref(false)
  const work: { [action in Action]?: () => unknown } = {
    more: () => (isMoreOpen.value = !isMoreOpen.value),
    del: () => remove(1),
    forceDel: () => remove(2),
    copy,
    settle: () => redirectTo(routes.settle!),
  }

  const act = (action: Action) =>
    run(async () => {
      const question = kind.questions[action]
      if (question && !(await ask(question))) return
      await (work[action] ?? (() => navigateTo(routes[action]!)))()
    })

  /** What leads to a page that does not exist is not offered. */
  const actions = computed(() =>
    doc.value ? kind.actionsOf(doc.value).filter(action => !routes[action] || canOpen(routes[action])) : [],
  )

  return { id, doc, settlements, state, load, asked, actions, isMoreOpen, act }
}
