import { computed, h, shallowReactive } from 'vue'
// oxlint-disable-next-line no-restricted-imports -- the hook draws its own notice
import WaitNotice from '@/components/layout/WaitNotice.vue'
import { reportField } from './useFieldCheck'
import { useBackKey } from './useBackKey'
import { usePageLayer } from './usePageLayer'

/** After this long, work no longer holds the user on its page. */
const SLOW_MS = 6000

/** Shows that some work of this page is under way, and holds the page for a while. */
export function useWait(slowText?: string) {
  const notices = shallowReactive(new Set<{ text: string; isSlow: boolean }>())
  /** Of several, the newest. */
  const notice = computed(() => [...notices].at(-1))
  const isWaiting = computed(() => Boolean(notice.value))
  const isSlow = computed(() => Boolean(notice.value?.isSlow))
  const showLayer = usePageLayer(() => notice.value && h(WaitNotice, { ...notice.value, slowText }))
  useBackKey(
    () => isWaiting.value && !isSlow.value,
    () => {},
  )

  async function wait<Result>(work: () => Promise<Result>, text = '正在提交') {
    const own = shallowReactive({ text, isSlow: false })
    notices.add(own)
    showLayer()
    const timer = setTimeout(() => (own.isSlow = true), SLOW_MS)
    try {
      return await work()
    } finally {
      clearTimeout(timer)
      notices.delete(own)
    }
  }
  return { isWaiting, isSlow, wait }
}

/** `wait` for the upload of a field: its form is not saved without the file, and may be left when that is slow. */
export function useUpload() {
  const { isWaiting, wait } = useWait('网络较慢，离开后图片不会保存')
  reportField(() => (isWaiting.value ? '图片正在上传，请稍候' : undefined))
  return wait
}
