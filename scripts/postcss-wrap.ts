import type { Plugin } from 'postcss'

/** iOS 15.0 to 15.3 lack `overflow-wrap: anywhere`. They know the same under its older name, as all browsers do. */
export const wrapAnywhere: Plugin = {
  postcssPlugin: 'wrap-anywhere',
  Declaration(declaration) {
    if (declaration.prop === 'overflow-wrap' && declaration.value === 'anywhere')
      Object.assign(declaration, { prop: 'word-break', value: 'break-word' })
  },
}
