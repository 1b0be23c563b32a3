import { expect, it } from 'vitest'
import { placeMenu } from './place'

const screen = { width: 390, height: 844 }
const list = { width: 130, height: 120 }
const plus = { left: 350, width: 24, height: 24 }

it.each([
  ['below its anchor', { ...plus, top: 60 }, {}, { direction: 'bottom', top: 94, right: 24 }],
  [
    'higher under a header that shifts it',
    { ...plus, top: 160 },
    { topHeight: 63, isDeleteStatus: true },
    { direction: 'bottom', top: 106, right: 24 },
  ],
  ['below to the last pixel', { ...plus, top: 690 }, {}, { direction: 'bottom', top: 724, right: 24 }],
  [
    'above when it is to',
    { ...plus, top: 300 },
    { prefersTop: true },
    { direction: 'top', top: 166, right: 24 },
  ],
  [
    'below when there is no room above',
    { ...plus, top: 60 },
    { prefersTop: true },
    { direction: 'bottom', top: 94, right: 24 },
  ],
  ['above when it would be cut off', { ...plus, top: 691 }, {}, { direction: 'top', top: 557, right: 24 }],
  [
    'whole on the screen beside a wide anchor',
    { left: 20, width: 350, height: 40, top: 60 },
    {},
    { direction: 'bottom', top: 110, right: 250 },
  ],
  [
    'under an anchor at the left',
    { left: 28, width: 50, height: 20, top: 60 },
    {},
    { direction: 'bottom', top: 90, right: 232 },
  ],
])('a menu opens %s', (_, anchor, offsets, place) => {
  expect(placeMenu(anchor, list, screen, offsets)).toEqual(place)
})
