/** What iOS 15.0 and Chromium 100 lack, and the app and its libraries use. Newer functions are refused by the linter. */

function add(target: object, name: string, value: unknown) {
  if (!(name in target)) Object.defineProperty(target, name, { value, writable: true, configurable: true })
}

type Test = (item: unknown, index: number, list: unknown[]) => unknown

function at(this: ArrayLike<unknown>, index: number) {
  return this[index < 0 ? this.length + index : index]
}

function findLastIndex(this: unknown[], test: Test) {
  let index = this.length - 1
  while (index >= 0 && !test(this[index], index, this)) index--
  return index
}

add(Array.prototype, 'at', at)
add(String.prototype, 'at', at)
add(Array.prototype, 'findLastIndex', findLastIndex)
add(Array.prototype, 'findLast', function (this: unknown[], test: Test) {
  return this[findLastIndex.call(this, test)]
})
add(Object, 'hasOwn', (record: object, key: string) => Object.prototype.hasOwnProperty.call(record, key))
add(globalThis, 'reportError', (error: unknown) =>
  setTimeout(() => {
    throw error
  }),
)

// Vue sets an attribute where there is no property, and then `false` counts as true. What it does stands in base.css.
if (!('inert' in HTMLElement.prototype))
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, isInert: boolean) {
      this.toggleAttribute('inert', isInert)
    },
  })

// For base.css: without `dvh`, `100vh` also counts what the browser's own bars cover.
if (!CSS.supports('height', '100dvh')) {
  const root = document.documentElement
  const measure = () => root.style.setProperty('--screen-height', `${root.clientHeight}px`)
  measure()
  addEventListener('resize', measure)
}
