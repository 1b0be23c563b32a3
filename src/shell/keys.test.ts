import { beforeEach, expect, test, vi } from 'vitest'
import { focusAfter, holdFocus, listenToKeys } from './keys'

vi.mock('./navigation', () => ({ pressBack: vi.fn() }))
listenToKeys()

const $ = (id: string) => document.getElementById(id)!
const press = (key: string, options?: KeyboardEventInit) =>
  document.activeElement!.dispatchEvent(
    new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...options }),
  )

beforeEach(() => {
  document.body.innerHTML = `
    <button id="opener"></button><input id="field" />
    <div id="row" role="link" tabindex="0"></div>
    <div id="sheet"><button id="inner"></button></div><div id="question"></div>`
  dispatchEvent(new Event('pointerdown'))
})

test('what closes gives the focus back to where it came from, in whatever order they close', () => {
  $('opener').focus()
  const closeSheet = holdFocus($('sheet'))
  expect(document.activeElement).toBe($('sheet'))
  $('inner').focus()
  const closeQuestion = holdFocus($('question'))
  expect(document.activeElement).toBe($('question'))
  closeQuestion()
  expect(document.activeElement).toBe($('inner'))
  closeSheet()
  expect(document.activeElement).toBe($('opener'))

  const closeFirst = holdFocus($('sheet'))
  const closeLast = holdFocus($('question'))
  closeFirst()
  expect(document.activeElement).toBe($('question'))
  closeLast()
  closeLast()
  expect(document.activeElement).toBe($('opener'))
})

test('a thumb that types keeps its keyboard, and gets none unasked', () => {
  $('field').focus()
  press('Enter')
  holdFocus($('sheet'))()
  expect(document.activeElement).toBe($('field'))
  const close = holdFocus($('sheet'))
  $('inner').focus()
  close()
  expect(document.activeElement).not.toBe($('field'))
})

test('Enter and space tap a role, but not while an input method writes or the key is held', () => {
  const tap = vi.fn()
  $('row').addEventListener('click', tap)
  $('row').focus()
  press('Enter', { isComposing: true })
  press('Enter', { repeat: true })
  press('a')
  expect(tap).not.toHaveBeenCalled()
  press('Enter')
  press(' ')
  expect(tap).toHaveBeenCalledTimes(2)
})

test('the tab key stops once at a wheel and at a month, and the arrow keys lead through them', () => {
  $('sheet').innerHTML = `
    <ul class="van-picker-column">
      <li class="van-picker-column__item" tabindex="0">河北省</li>
      <li class="van-picker-column__item van-picker-column__item--selected" tabindex="0">山西省</li>
      <li class="van-picker-column__item" tabindex="0">辽宁省</li>
    </ul>
    <div class="van-calendar__days">${Array.from({ length: 10 }, (_, day) => `<i class="van-calendar__day" role="button" tabindex="-1">${day}</i>`).join('')}</div>
    <button>确定</button>`
  for (const place of $('sheet').querySelectorAll('*')) place.getClientRects = () => [{}] as never
  const taps: unknown[] = []
  $('sheet').addEventListener('click', ({ target }) => taps.push((target as Element).textContent))
  const read = () => document.activeElement!.textContent
  holdFocus($('sheet'))
  const places = [
    'Tab',
    'ArrowDown',
    'ArrowDown',
    'Tab',
    'ArrowDown',
    'ArrowRight',
    'ArrowDown',
    'Enter',
    'Tab',
  ].map(key => (press(key), read()))
  expect(places).toEqual(['山西省', '辽宁省', '辽宁省', '0', '7', '8', '8', '8', '确定'])
  expect(taps).toEqual(['辽宁省', '8'])
})

test('a long list is left for what follows it, or for the top where nothing does', () => {
  document.body.innerHTML = `
    <div class="page"><button id="back"></button>
      <div id="list"><button></button><button></button></div><button id="confirm"></button>
    </div>`
  for (const place of document.querySelectorAll('button')) place.getClientRects = () => [{}] as never
  focusAfter($('list'))
  expect(document.activeElement).toBe($('confirm'))
  $('confirm').remove()
  focusAfter($('list'))
  expect(document.activeElement).toBe($('back'))
})
