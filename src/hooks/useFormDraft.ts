import { onUnmounted, watch } from 'vue'
import { openDraft, tellLost } from '@/shell/drafts'
import { usePage } from '@/shell/page'
import { joinRoute } from '@/shell/routes'

const PAUSE_MS = 500

/**
 * Keeps on the phone what a form holds that is not saved yet; `read` answers nothing when all is. It goes with the form,
 * unless that was left during a save that then fails.
 */
export function useFormDraft<Content extends object>(
  read: () => Content | undefined,
  isSaving: () => boolean,
) {
  const page = usePage()
  const draft = openDraft(joinRoute(page.path, page.query))
  let timer: ReturnType<typeof setTimeout> | undefined

  async function update() {
    clearTimeout(timer)
    timer = undefined
    const content = read()
    await (content ? draft.keep(content, page.title()) : draft.drop()).catch(tellLost)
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
    if (!isSaving()) discard()
  })

  function discard() {
    void draft.drop().catch(tellLost)
    draft.close()
  }

  /** After a save that has ended in any way. True when its form has gone, and left the draft for the next one. */
  async function settle() {
    if (!isGone) return false
    await update()
    draft.close()
    return Boolean(read())
  }

  return { take: () => draft.take<Content>().catch(tellLost), settle }
}
