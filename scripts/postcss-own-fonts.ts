import type { Plugin } from 'postcss'

/** The widgets' font stands in their style. For ancient browsers they also name a stranger's host: not here. */
export const ownFonts: Plugin = {
  postcssPlugin: 'own-fonts',
  AtRule: {
    'font-face'(face) {
      face.walkDecls('src', source => {
        source.value = source.value.replace(/,\s*url\(\/\/[^)]*\)\s*format\([^)]*\)/g, '')
      })
    },
  },
}
