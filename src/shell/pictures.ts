/** The app's own pictures on a bad line. */
import { onNetworkChange } from './network'

/** One that did not come leaves its place empty (`base.css`), and is asked for again when the line is back. */
export function watchLostPictures() {
  function mark({ target, type }: Event) {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-lost', type === 'error')
  }
  for (const type of ['error', 'load']) document.addEventListener(type, mark, true)
  onNetworkChange(isBack => {
    if (!isBack) return
    for (const picture of document.querySelectorAll('img[data-lost]'))
      picture.setAttribute('src', picture.getAttribute('src') ?? '')
  })
}
