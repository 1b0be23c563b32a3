import type { Plugin } from 'postcss'

/** `28rpx` in a style is 28 of the 750 units that span the phone's width. */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (declaration.value.includes('rpx'))
      declaration.value = declaration.value.replace(/(-?[\d.]+)rpx\b/g, 'calc($1 * var(--rpx))')
  },
}
