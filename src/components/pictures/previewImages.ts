import { ImagePreview, type ImagePreviewInstance } from 'vant/es/image-preview'
import 'vant/es/image-preview/style/index'
import { createApp, h, ref, withDirectives } from 'vue'
import { takeBackKey } from '@/hooks/useBackKey'
import { isStrayTouch } from '@/shell/doubleTap'
import { showActionSheet } from '@/shell/feedback'
import { vHoldFocus } from '@/shell/keys'
import { topPage } from '@/shell/navigation'
import { saveFileToPhotosAlbum } from '@/utils/media'
import RowActions from '../lists/RowActions.vue'

interface PreviewOptions {
  /** What a long press offers, and what then happens to that picture. */
  action?: string
  save?: (index: number) => unknown
}

/** Shows pictures on the whole screen, beginning with one of them. A long press saves one to the album. */
export function previewImages(urls: string[], start = 0, { action = '保存图片', save }: PreviewOptions = {}) {
  const page = topPage()
  const isShown = ref(false)
  const releaseBackKey = takeBackKey(page, close)

  function close() {
    isShown.value = false
    releaseBackKey()
  }

  function remove() {
    releaseBackKey()
    page?.hooks.hide.delete(remove)
    preview.unmount()
  }

  let shownIndex = start
  const offerSaving = (index: number) =>
    void showActionSheet([action]).then(
      () => (save ? save(index) : saveFileToPhotosAlbum(urls[index] ?? '')),
      () => undefined, // Cancelled.
    )

  const viewer = ref<ImagePreviewInstance>()
  function turn({ key }: KeyboardEvent) {
    if (key === 'ArrowLeft') viewer.value?.prev()
    if (key === 'ArrowRight') viewer.value?.next()
  }
  const keysLayer = () =>
    withDirectives(
      h('div', { style: 'position: fixed; inset: 0; pointer-events: none', onKeydown: turn }, [
        h(RowActions, { name: action, onOpen: () => offerSaving(shownIndex) }),
      ]),
      [[vHoldFocus]],
    )

  // An instance of its own each time: Vant's shared one stays in the page that used it first.
  const preview = createApp(() =>
    h(
      ImagePreview,
      {
        ref: viewer,
        show: isShown.value,
        images: urls,
        startPosition: start,
        teleport: '.page--top',
        closeOnPopstate: false,
        'onUpdate:show': () => isStrayTouch() || close(),
        onClosed: remove,
        onChange: index => (shownIndex = index),
        onLongPress: ({ index }) => offerSaving(index),
      },
      { cover: keysLayer },
    ),
  )
  page?.hooks.hide.add(remove)
  preview.mount(document.createElement('div'))
  // Only after mounting: Vant's counter takes the start position when `show` changes.
  isShown.value = true
}
