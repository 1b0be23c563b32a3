import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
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
  const [tap, hearKey] = [vi.fn(), vi.fn()]
  $('row').addEventListener('click', tap)
  $('row').addEventListener('keydown', hearKey)
  $('row').focus()
  press('Enter', { isComposing: true })
  // So Safari tells the key that ends a word.
  press('Enter', { keyCode: 229 })
  expect(hearKey).not.toHaveBeenCalled()
  press('Enter', { repeat: true })
  press('a')
  expect(tap).not.toHaveBeenCalled()
  press('Enter')
  press(' ')
  expect(tap).toHaveBeenCalledTimes(2)
})

const daysOf = (month: number, count: number) =>
  Array.from(
    { length: count },
    (_, day) => `<i class="van-calendar__day" role="button" tabindex="-1">${month}-${day + 1}</i>`,
  ).join('')

test('the tab key stops once at a wheel and at a month, and the arrow keys lead through them', () => {
  $('sheet').innerHTML = `
    <ul class="van-picker-column">
      <li class="van-picker-column__item" tabindex="0">河北省</li>
      <li class="van-picker-column__item van-picker-column__item--selected" tabindex="0">山西省</li>
      <li class="van-picker-column__item" tabindex="0">辽宁省</li>
    </ul>
    <div class="van-calendar"><div class="van-calendar__days">${daysOf(6, 10)}</div></div>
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
  expect(places).toEqual(['山西省', '辽宁省', '辽宁省', '6-1', '6-8', '6-9', '6-9', '6-9', '确定'])
  expect(taps).toEqual(['辽宁省', '6-9'])
})

test('past the end of a month the arrow keys go on in the one beside it', async () => {
  $('sheet').innerHTML = `<div class="van-calendar">
    <button data-turn="prev-month"></button><button data-turn="next-month"></button>
    <div class="van-calendar__days">${daysOf(6, 30)}</div></div>`
  const [back, on] = $('sheet').querySelectorAll('button')
  const month = $('sheet').querySelector('.van-calendar__days')!
  on!.addEventListener('click', () => (month.innerHTML = daysOf(7, 31)))
  back!.addEventListener('click', () => (month.innerHTML = daysOf(6, 30)))
  month.querySelectorAll('i')[27]!.focus()
  const places = []
  for (const key of ['ArrowDown', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowUp']) {
    press(key)
    await nextTick()
    places.push(document.activeElement!.textContent)
  }
  expect(places).toEqual(['7-5', '6-28', '7-5', '7-4', '6-27'])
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
