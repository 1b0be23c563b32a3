import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/image-preview/style/index'
import { takeBackKey } from '@/hooks/useBackKey'
import { showActionSheet } from '@/shell/feedback'
import { topPage } from '@/shell/navigation'
import { saveFileToPhotosAlbum } from '@/utils/media'

interface PreviewOptions {
  /** What a long press offers, and what then happens to that picture. */
  action?: string
  save?: (index: number) => unknown
}

/** Shows pictures on the whole screen, beginning with one of them. A long press saves one to the album. */
export function previewImages(urls: string[], start = 0, { action = '保存图片', save }: PreviewOptions = {}) {
  const giveBack = takeBackKey(topPage(), () => preview?.close())
  const preview = showImagePreview({
    images: urls,
    startPosition: start,
    teleport: '.page--top',
    closeOnPopstate: false,
    onClose: giveBack,
    onLongPress: ({ index }: { index: number }) =>
      void showActionSheet([action]).then(
        () => (save ? save(index) : saveFileToPhotosAlbum(urls[index] ?? '')),
        () => undefined, // The user thought better of it.
      ),
  } as Parameters<typeof showImagePreview>[0])
}
