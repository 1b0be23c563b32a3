/** A length for inline styles: 750rpx span the phone's width. */
export const rpx = (length: number) => `calc(${length} * var(--rpx))`

/** A font size for inline styles: it grows with the text that the user has set. */
export const textRpx = (size: number) => `calc(${size} * var(--rpx) * var(--text-scale))`

/** A length as components are given it: "260rpx", any length of CSS, or a number of rpx. */
export const cssLength = (length: string | number) =>
  typeof length === 'number' ? rpx(length) : length.replace(/([\d.]+)rpx/g, 'calc($1 * var(--rpx))')

// Kept, as asking for it makes the browser lay the page out.
let pageWidth = innerWidth
addEventListener('resize', () => (pageWidth = innerWidth))

/** The same length in CSS pixels, for scripts that measure. */
export const rpxToPx = (length: number) => (length * Math.min(pageWidth, 480)) / 750
