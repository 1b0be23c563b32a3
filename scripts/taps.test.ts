// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { expect, test } from 'vitest'
import { parse, type SFCTemplateBlock } from 'vue/compiler-sfc'

type Node = NonNullable<SFCTemplateBlock['ast']>['children'][number]
type Element = Extract<Node, { tag: string }>

const isElement = (node: Node): node is Element => 'tag' in node
const childrenOf = (node: { children: Node[] }): Element[] => node.children.filter(isElement)
const descendantsOf = (node: { children: Node[] }): Element[] =>
  childrenOf(node).flatMap(child => [child, ...descendantsOf(child)])

const templates = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => file.endsWith('.vue'))
  .map(file => {
    const source = readFileSync(`src/${file}`, 'utf8')
    return { file, source, root: parse(source).descriptor.template!.ast! }
  })
/** Two areas may have one of the same name. */
const componentsOf = ({ tag }: Element) => templates.filter(({ file }) => basename(file, '.vue') === tag)

const NATIVE = /^(a|button|input|select|textarea|label|video)$/
const attribute = ({ props }: Element, name: string) =>
  props.find(
    prop => ('arg' in prop ? prop.arg && 'content' in prop.arg && prop.arg.content : prop.name) === name,
  )

/** Not what only stops a tap, nor what closes as one falls beside its content. */
const answersTap = ({ props }: Element) =>
  props.some(
    prop =>
      'arg' in prop &&
      prop.name === 'on' &&
      prop.arg?.loc.source === 'click' &&
      prop.exp &&
      !prop.modifiers.some(({ content }) => /^(self|capture)$/.test(content)),
  )

const takesFocus = (element: Element): boolean =>
  NATIVE.test(element.tag) ||
  Boolean(attribute(element, 'tabindex')) ||
  componentsOf(element).some(({ root }) => childrenOf(root).some(takesFocus))

/** It has the place and the role of a control while there is something to tap. */
const isTappable = ({ loc }: Element) => /^[^>]*tappable\(/.test(loc.source)

/** Itself, or by something in it that has no tap of its own. */
const answersKeys = (element: Element): boolean =>
  takesFocus(element) ||
  isTappable(element) ||
  descendantsOf(element).some(inner => (takesFocus(inner) || isTappable(inner)) && !answersTap(inner)) ||
  // A component that knows its own tap draws what takes it.
  componentsOf(element).some(
    ({ source, root }) => /\bonClick\b|\bclick: \[/.test(source) || childrenOf(root).some(answersKeys),
  )

/** Masks, and boxes that only notice the taps in them. */
const isForTapsOnly = (element: Element) =>
  attribute(element, 'aria-hidden') || attribute(element, 'role')?.loc.source === 'role="presentation"'

test('what answers a tap answers a key: it is a button, a link or a field, or has a `role` and a `tabindex`', () => {
  const deaf = templates.flatMap(({ file, root }) =>
    descendantsOf(root)
      .filter(element => answersTap(element) && !isForTapsOnly(element) && !answersKeys(element))
      .map(({ tag, loc }) => `src/${file}:${loc.start.line} <${tag}>`),
  )
  expect(deaf).toEqual([])
})

test('what calls itself a control can be reached', () => {
  const ROLES = /^role="(button|link|checkbox|radio|switch|option|tab|combobox|menuitem\w*)"$/
  const hidden = templates.flatMap(({ file, root }) =>
    descendantsOf(root)
      .filter(
        element =>
          ROLES.test(attribute(element, 'role')?.loc.source ?? '') &&
          !NATIVE.test(element.tag) &&
          !attribute(element, 'tabindex'),
      )
      .map(({ tag, loc }) => `src/${file}:${loc.start.line} <${tag}>`),
  )
  expect(hidden).toEqual([])
})
