/** The app's own pictures on a bad line. */
import { onNetworkChange, waitForRetry } from './network'

const RETRY_MS = 30_000

/** While a picture is held here, the browser shows it without asking the network. */
const held: HTMLImageElement[] = []

const fetchPicture = (src: string) =>
  new Promise<boolean>(resolve => {
    const picture = Object.assign(new Image(), { fetchPriority: 'low', src })
    picture.addEventListener('load', () => {
      held.push(picture)
      resolve(true)
    })
    picture.addEventListener('error', () => resolve(false))
  })

/** One after the other, so that no tap waits behind them. */
export async function loadPicturesAhead() {
  for (const src of __PICTURES_AHEAD__) while (!(await fetchPicture(src))) await waitForRetry(RETRY_MS)
}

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
