/**
 * For random stories about one form: the phone that it is on, which keeps one draft. Each test puts this module in the
 * place of `useConfirm`, `shell/drafts` and, in part, of `shell/navigation` (`vi.mock`).
 */
import { vi } from 'vitest'
import { nextTick } from 'vue'
import type { Confirmation } from '@/hooks/useConfirm'

export const phone = {
  /** What an earlier run of the app still does, reaches nobody. */
  run: 0,
  draft: '',
  /** Of the draft. At a start of the app its user is asked about it; in the same run the form itself asks. */
  draftRun: 0,
  hasLeft: false,
  /** The page on its screen goes. */
  close: () => {},
  /** The user's answer. */
  ask: (_: Confirmation): boolean | undefined => undefined,
}

export const useConfirm = () => async (asked: Confirmation) => phone.ask(asked)

export const tellLost = () => {}
export function openDraft() {
  const { run } = phone
  const write = async (draft: string) =>
    void (run === phone.run && Object.assign(phone, { draft, draftRun: run }))
  return {
    keep: (content: object) => write(JSON.stringify(content)),
    drop: () => write(''),
    async take() {
      const isOffered = phone.draftRun !== run
      phone.draftRun = run
      return phone.draft && [JSON.parse(phone.draft), isOffered]
    },
    close() {},
  }
}

export async function closePage() {
  phone.hasLeft = true
  phone.close()
}
export const replacePage = () => closePage()

/** A phone short of memory: what was typed is kept when the app goes to the background, and then the app ends. */
export async function endApp() {
  await nextTick()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  hidden.mockRestore()
  phone.run++
}
