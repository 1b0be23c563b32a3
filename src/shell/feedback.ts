import { shallowReactive } from 'vue'

/** Toast and loading overlay share one surface: the later one replaces the earlier. */
export interface Notice {
  kind: 'toast' | 'loading'
  title: string
  /** Taps do not reach the page. */
  mask: boolean
  /** Stays until its own work is done: no other answer hides it. */
  isHeld?: boolean
}

export interface Modal {
  title: string
  content: string
  confirmText?: string
  /** Given for an action sheet. */
  items?: string[]
  answer: (choice: number) => void
}

export const feedback = shallowReactive({
  notice: undefined as Notice | undefined,
  modals: [] as Modal[],
})

let timer: ReturnType<typeof setTimeout> | undefined

function show(notice: Notice | undefined, duration?: number) {
  clearTimeout(timer)
  feedback.notice = notice
  if (duration) timer = setTimeout(() => (feedback.notice = undefined), duration)
}

/** A text that goes by itself, and takes no taps meanwhile. Without a text there is nothing to show. */
export function showToast(title: unknown, duration = 1500, mask = true) {
  const text = String(title ?? '')
  show(text ? { kind: 'toast', title: text, mask } : undefined, duration)
}

export const showLoading = (title = '', mask = true) => show({ kind: 'loading', title, mask })

/** Hides the loading overlay; a toast that has replaced it stays for its time. */
export const hideLoading = () => {
  if (feedback.notice?.kind === 'loading' && !feedback.notice.isHeld) show(undefined)
}

/** An overlay that no other answer hides: it stays until the returned function is called. */
export function holdLoading(title: string, mask = true) {
  const own: Notice = { kind: 'loading', title, mask, isHeld: true }
  show(own)
  return () => {
    if (feedback.notice === own) show(undefined)
  }
}

function openModal(modal: Omit<Modal, 'answer'>) {
  return new Promise<number>(resolve => {
    const opened: Modal = {
      ...modal,
      answer(choice) {
        feedback.modals = feedback.modals.filter(other => other !== opened)
        resolve(choice)
      },
    }
    feedback.modals = [...feedback.modals, opened]
  })
}

/** What the back key answers. */
export const NO_CHOICE = -2

/** Never rejects. Neither is true when the user went back without a choice. */
export async function showModal(title: string, content = '', confirmText?: string) {
  const choice = await openModal({ title, content, confirmText })
  return { confirm: choice === 0, cancel: choice === -1 }
}

/** Rejects without a reason when the user cancels the sheet. */
export async function showActionSheet(items: string[]) {
  const tapIndex = await openModal({ title: '', content: '', items })
  if (tapIndex < 0) return Promise.reject<{ tapIndex: number }>()
  return { tapIndex }
}
