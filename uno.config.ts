/*
 * Gives UnoCSS its classes without any preset. Some are computed from the number or colour in the
 * name; the others are read from `helpers.css` when this config loads, which is why that file is
 * also named as a dependency. The extractor picks the words of a `.vue` file that are tried
 * against both.
 */
import { readFileSync } from 'node:fs'
import postcss, { type Rule as CssRule } from 'postcss'
import { defineConfig, type Rule } from 'unocss'
import { rpx } from './scripts/postcss-rpx.ts'

const length = (count: string | number) => `calc(${count} * var(--rpx))`
/**
 * Looked up by first letter, so `t` and `top` both give `-top`; without a side the property stays
 * whole.
 */
const SIDES: Record<string, string> = { t: '-top', r: '-right', b: '-bottom', l: '-left' }

/** Families of classes, each made from its pattern: `u-font-24`, `u-m-t-20`, `color-999`, `bor-rad-16`. */
const families: Rule[] = [
  [/^u-font-(\d+)$/, ([, size]) => ({ 'font-size': Number(size) < 20 ? `${size}px` : length(size!) })],
  [/^u-flex-(\d+)$/, ([, factor]) => ({ flex: factor })],
  [
    /^u-(m|margin|p|padding)-(?:(t|r|b|l|top|right|bottom|left)-)?(\d+)$/,
    ([, box, side = '', count]) => {
      // Returning nothing makes no class. Even numbers and multiples of 5 pass up to 80: 35 and 48
      // do, 33 and 82 do not.
      if (Number(count) > 80 || (Number(count) % 2 && Number(count) % 5)) return
      const property = (box!.startsWith('m') ? 'margin' : 'padding') + (SIDES[side.charAt(0)] ?? '')
      return { [property]: `${length(count!)} !important` }
    },
  ],
  [
    /^(bg-)?color-([\da-f]{3}|[\da-f]{6})$/,
    ([, bg, hex]) => ({ [bg ? 'background-color' : 'color']: `#${hex}` }),
  ],
  [/^bor-rad-(\d+)$/, ([, count]) => ({ 'border-radius': length(count!) })],
  [
    /^u-line-([2-5])$/,
    ([, lines]) => ({
      display: '-webkit-box',
      '-webkit-box-orient': 'vertical',
      '-webkit-line-clamp': lines,
      overflow: 'hidden',
      'word-break': 'break-all',
    }),
  ],
]

/** The named classes of a stylesheet: each rule reaches the user only when a screen writes its class. */
function readHelpers(file: string): Rule[] {
  const css = readFileSync(new URL(file, import.meta.url), 'utf8')
  const rules = postcss([rpx]).process(css, { from: undefined }).root.nodes
  const blocks = new Map<string, string>()
  for (const rule of rules.filter((node): node is CssRule => node.type === 'rule'))
    for (const selector of rule.selectors) {
      // Each selector must begin with a class; `.a .b` and `.a:active` are both filed under `a`.
      const name = selector.match(/^\.([\w-]+)/)![1]!
      // Blocks of one name are joined in source order, so later ones still override earlier ones.
      blocks.set(name, (blocks.get(name) ?? '') + rule.clone({ selector }).toString())
    }
  return [...blocks].map(([name, block]): Rule => [new RegExp(`^${name}$`), () => block])
}

/** A plain word is a class only where a template says so: a script's `page` or `price` is none. */
function findClasses(source: string) {
  // This finds `:class="…"` too, so plain words within a bound expression count.
  const attributes = [...source.matchAll(/class="([^"]*)"/g)].join(' ')
  return [source.match(/[\w-]+-[\w-]+/g), attributes.match(/[\w-]+/g)].flatMap(words => words ?? [])
}

export default defineConfig({
  presets: [],
  rules: [...families, ...readHelpers('./src/styles/helpers.css')],
  configDeps: ['src/styles/helpers.css'],
  extractorDefault: { name: 'classes', extract: ({ code }) => findClasses(code) },
  content: { pipeline: { include: /\/src\/.*\.vue$/ } },
})
