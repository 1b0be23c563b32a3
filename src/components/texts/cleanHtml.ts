import DOMPurify from 'dompurify'

// Allow-lists, so that tags and attributes that browsers add later are removed.
const ALLOWED_TAGS = `a abbr article b blockquote br caption center cite code col colgroup dd del div dl dt em
  figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre q s section small span strike strong sub sup
  table tbody td tfoot th thead tr u ul`.split(/\s+/)
const ALLOWED_ATTR = 'align alt color colspan height href id name rowspan src start style width'.split(' ')
/** Styles that neither move an element nor fetch a file. */
const ALLOWED_STYLES = 'color background-color font-weight font-style text-align text-decoration-line'.split(
  ' ',
)

const isWebAddress = (address: string) => /^https?:\/\//i.test(address)
const isPicture = (address: string) =>
  isWebAddress(address) || /^(\/(?![/\\])|data:image\/(png|jpeg|gif|webp);)/i.test(address)

function keepPlainStyles(element: HTMLElement) {
  const kept = ALLOWED_STYLES.map(name => [name, element.style.getPropertyValue(name)] as const)
  element.removeAttribute('style')
  for (const [name, value] of kept) if (value) element.style.setProperty(name, value)
}

/** Anchors get names of their own: an id could hide one of the app's, and "#…" is the app's route. */
function renameAnchor(element: HTMLElement) {
  const anchor = element.getAttribute('id') ?? element.getAttribute('name')
  element.removeAttribute('id')
  element.removeAttribute('name')
  if (anchor) element.dataset.anchor = anchor
}

function tameLink(link: HTMLAnchorElement) {
  const address = link.getAttribute('href') ?? ''
  if (isWebAddress(address)) return Object.assign(link, { target: '_blank', rel: 'noopener noreferrer' })
  link.removeAttribute('href')
  if (address.startsWith('#')) link.dataset.toAnchor = address.slice(1)
}

/** A stranger's HTML as nodes that can only be read: no scripts, handlers, frames or forms, and web links only. */
export function cleanHtml(html: string) {
  const nodes =
    DOMPurify.sanitize(html, {
      ALLOWED_TAGS,
      ALLOWED_ATTR,
      ALLOW_DATA_ATTR: false,
      ALLOW_ARIA_ATTR: false,
      RETURN_DOM_FRAGMENT: true,
    }) ?? document.createDocumentFragment()
  for (const element of nodes.querySelectorAll<HTMLElement>('*')) {
    keepPlainStyles(element)
    renameAnchor(element)
  }
  for (const link of nodes.querySelectorAll('a')) tameLink(link)
  for (const picture of nodes.querySelectorAll('img'))
    if (isPicture(picture.getAttribute('src') ?? '')) picture.setAttribute('loading', 'lazy')
    else picture.remove()
  return nodes
}
