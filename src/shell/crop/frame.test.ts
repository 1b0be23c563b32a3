import { describe, expect, test } from 'vitest'
import { hold, startView, zoom } from './frame'

const frame = { width: 300, height: 300 }
const wide = { width: 1200, height: 600 }
const small = { width: 100, height: 150 }

describe('an image behind the frame', () => {
  test('starts with its middle, as large as the frame needs', () => {
    expect(startView(wide, frame)).toEqual({ scale: 0.5, x: -150, y: 0 })
    expect(startView(small, frame)).toEqual({ scale: 3, x: 0, y: -75 })
  })

  test('never uncovers the frame', () => {
    expect(hold({ scale: 0.5, x: 40, y: -90 }, wide, frame)).toEqual({ scale: 0.5, x: 0, y: 0 })
    expect(hold({ scale: 0.1, x: -900, y: 0 }, wide, frame)).toEqual({ scale: 0.5, x: -300, y: 0 })
  })

  test('grows around the fingers, up to a limit', () => {
    const start = startView(wide, frame)
    expect(zoom(start, 2, { x: 150, y: 100 }, wide, frame)).toEqual({ scale: 1, x: -450, y: -100 })
    expect(zoom(start, 100, { x: 0, y: 0 }, wide, frame).scale).toBe(2.5)
  })
})
