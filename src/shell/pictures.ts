/** What goes wrong with pictures, kept in one place for all of them. */
import { onNetworkChange } from './network'
import { isHuge } from './pictureSize'

/** The pixels of the largest portrait that is drawn, as a list draws a dozen at once. */
const MOST_IN_PORTRAIT = 20_000_000

/** A few kilobytes can hold a picture that takes all of a phone's memory: it is drawn only once its size is known. */
function measure(picture: HTMLImageElement) {
  const { src, complete, naturalWidth: width, naturalHeight: height, dataset } = picture
  const isOwn = src.startsWith(`${location.origin}/static/`)
  const isTooLarge = isHuge({ width, height }, 'portrait' in dataset ? MOST_IN_PORTRAIT : undefined)
  picture.toggleAttribute('data-unmeasured', !isOwn && (!complete || isTooLarge))
}

/** Marks pictures for `base.css`: those that may be huge, and those that did not come. */
export function watchPictures() {
  new MutationObserver(changes => {
    for (const { type, target, addedNodes } of changes)
      for (const node of type === 'attributes' ? [target] : addedNodes)
        if (node instanceof HTMLImageElement) measure(node)
        else if (node instanceof Element) node.querySelectorAll('img').forEach(measure)
  }).observe(document, { subtree: true, childList: true, attributeFilter: ['src'] })

  function mark({ target, type }: Event) {
    if (!(target instanceof HTMLImageElement)) return
    target.toggleAttribute('data-lost', type === 'error')
    measure(target)
  }
  for (const type of ['error', 'load']) document.addEventListener(type, mark, true)
  // The lost ones are asked for again.
  onNetworkChange(isBack => {
    if (!isBack) return
    for (const picture of document.querySelectorAll('img[data-lost]'))
      picture.setAttribute('src', picture.getAttribute('src') ?? '')
  })
}
