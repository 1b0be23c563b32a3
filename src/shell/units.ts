/** A length for inline styles: 750rpx span the phone's width. */
export const rpx = (length: number) => `calc(${length} * var(--rpx))`

/** The same length in CSS pixels, for scripts that measure. */
export const rpxToPx = (length: number) => (length * Math.min(window.innerWidth, 480)) / 750
