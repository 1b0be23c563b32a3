import { inject, onUnmounted, watch } from 'vue'
import { openDraft, tellLost } from '@/shell/drafts'
import { PAGE, usePage } from '@/shell/page'
import { joinRoute } from '@/shell/routes'

const PAUSE_MS = 500
/** A phone that doesn't answer keeps nobody from saving. */
const PATIENCE_MS = 1000

interface Kept<Content> {
  /** What is not saved yet; `undefined` when all is. */
  read: () => Content | undefined
  isDoubted: () => boolean
  /** An earlier draft may not have reached the screen yet. */
  isLoading: () => boolean
  isSaving: () => boolean
  subject?: unknown
}

const patiently = (work: Promise<unknown>) =>
  Promise.race([work, new Promise(resolve => setTimeout(resolve, PATIENCE_MS))])

/**
 * Keeps on the phone what a form holds that is not saved yet. It goes with the form, unless that was left before it stood,
 * or during a save that then fails.
 */
export function useFormDraft<Content extends object>(kept: Kept<Content>) {
  const { read, isDoubted, isLoading, isSaving, subject } = kept
  const page = usePage()
  const { question } = inject(PAGE)!
  const draft = openDraft(joinRoute(page.path, page.query), { question, subject: subject ?? question })
  let timer: ReturnType<typeof setTimeout> | undefined

  async function update() {
    clearTimeout(timer)
    timer = undefined
    const content = read()
    await (content ? draft.keep(content, page.title(), isDoubted()) : draft.drop()).catch(tellLost)
  }
  watch(
    () => JSON.stringify(read()),
    () => (timer ??= setTimeout(update, PAUSE_MS)),
  )

  // The camera opens: the browser may not come back.
  const hurry = () => document.hidden && timer && update()
  document.addEventListener('visibilitychange', hurry)

  let isGone = false
  onUnmounted(() => {
    document.removeEventListener('visibilitychange', hurry)
    clearTimeout(timer)
    isGone = true
    if (isSaving()) return
    if (!isLoading()) void draft.drop().catch(tellLost)
    draft.close()
  })

  /** After a save that has ended in any way. True when its form has gone, and left the draft for the next one. */
  async function afterSave() {
    if (!isGone) return false
    await patiently(update())
    draft.close()
    return Boolean(read())
  }

  return {
    take: () => draft.take<Content>().catch(tellLost),
    keep: () => patiently(update()),
    forget: () => patiently(draft.drop().catch(tellLost)),
    afterSave,
  }
}
