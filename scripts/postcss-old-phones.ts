import { AtRule, Rule, type Plugin } from 'postcss'

/** Adds the older words for what iPhones learned late, so that styles are written as for new browsers. */
export const oldPhones: Plugin = {
  postcssPlugin: 'old-phones',
  Once(styles) {
    // Known from iOS 15.4 on. Others must not read the older word, which also replaces a `keep-all`.
    styles.walkDecls('overflow-wrap', wrap => {
      if (wrap.value !== 'anywhere') return
      const lacking = new AtRule({
        name: 'supports',
        params: 'not (overflow-wrap: anywhere)',
        source: wrap.source,
      })
      wrap.parent!.append(lacking.append(wrap.clone({ prop: 'word-break', value: 'break-word' })))
    })
    // Known from iOS 18.2 on.
    styles.walkDecls('scrollbar-width', width => {
      if (width.value !== 'none') return
      const bar = new Rule({ selector: '&::-webkit-scrollbar', source: width.source })
      width.parent!.append(bar.append(width.clone({ prop: 'display' })))
    })
  },
}
