import type { Plugin } from 'postcss'

const isFontSize = (property: string) => /(^|-)font(-size(-\w+)?)?$/.test(property)

/**
 * `28rpx` in a style is 28 of the 750 units that span the phone's width. Font sizes, those in pixels too, also grow
 * with the text that the user has set.
 */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    const { prop, value } = declaration
    if (isFontSize(prop) && !value.includes('--text-scale'))
      declaration.value = value.replace(/\b([\d.]+)(rpx|px)\b/g, 'calc($1$2 * var(--text-scale))')
    if (declaration.value.includes('rpx'))
      declaration.value = declaration.value.replace(/(-?[\d.]+)rpx\b/g, 'calc($1 * var(--rpx))')
  },
}
