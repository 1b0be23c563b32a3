import { expect, it } from 'vitest'
import { holds, mergeChanges } from './merge'

const sheet = (version: number, rows: [id: string, price: number | string, weight: number | string][]) => ({
  version,
  memo: '',
  rows: rows.map(([id, price, weight]) => ({ id, price, weight })),
})
const base = sheet(1, [
  ['1', 30, 500],
  ['2', 40, 800],
  ['3', 50, 900],
])

it('puts what was typed on top of what a colleague has changed, row by row', () => {
  const mine = sheet(1, [
    ['1', '31.5', 500],
    ['3', 50, 900],
    ['', 60, 100],
  ])
  const fresh = sheet(2, [
    ['1', 30, 450],
    ['2', 40, 800],
    ['4', 70, 200],
  ])
  expect(mergeChanges(base, mine, fresh)).toEqual(
    sheet(2, [
      ['1', '31.5', 450],
      ['4', 70, 200],
      ['', 60, 100],
    ]),
  )
})

it.each([
  [
    'lines of a purchase',
    [{ goodsId: '7', weight: 100, price: 50 }],
    [{ goodsId: '7', weight: 100, price: 60 }],
    [{ goodsId: '7', weight: 80, price: 50 }],
    [{ goodsId: '7', weight: 80, price: 60 }],
  ],
  [
    'stages of a contract',
    [{ stageType: 1, date: null }],
    [
      { stageType: 1, date: null },
      { stageType: 2, date: '2026-03-01' },
    ],
    [{ stageType: 1, date: '2026-02-01' }],
    [
      { stageType: 1, date: '2026-02-01' },
      { stageType: 2, date: '2026-03-01' },
    ],
  ],
  [
    'fees of both',
    [{ feeType: '运费', fee: 300 }],
    [
      { feeType: '运费', fee: 300 },
      { feeType: '装卸', fee: 50 },
    ],
    [
      { feeType: '运费', fee: 320 },
      { feeType: '冷藏', fee: 80 },
    ],
    [
      { feeType: '运费', fee: 320 },
      { feeType: '冷藏', fee: 80 },
      { feeType: '装卸', fee: 50 },
    ],
  ],
  [
    'two fees of one kind',
    [
      { feeType: '运费', fee: 300 },
      { feeType: '运费', fee: 200 },
    ],
    [
      { feeType: '运费', fee: 300 },
      { feeType: '运费', fee: 250 },
      { feeType: '装卸', fee: 50 },
    ],
    [
      { feeType: '运费', fee: 200 },
      { feeType: '装卸', fee: 300 },
    ],
    [
      { feeType: '运费', fee: 250 },
      { feeType: '装卸', fee: 300 },
      { feeType: '装卸', fee: 50 },
    ],
  ],
  [
    'the same photo',
    [],
    [{ url: 'a' }],
    [{ url: 'a', createdTime: '9:00' }],
    [{ url: 'a', createdTime: '9:00' }],
  ],
  [
    'the sources of a line, which all name its product',
    [
      { goodsId: '7', originOrderId: 'a', weight: 10 },
      { goodsId: '7', originOrderId: 'b', weight: 20 },
    ],
    [
      { goodsId: '7', originOrderId: 'a', weight: 10 },
      { goodsId: '7', originOrderId: 'b', weight: 25 },
    ],
    [{ goodsId: '7', originOrderId: 'b', weight: 20 }],
    [{ goodsId: '7', originOrderId: 'b', weight: 25 }],
  ],
  [
    'the adjusted goods of one purchase, which bear its number',
    [
      { id: 'a', goodsId: '7' },
      { id: 'a', goodsId: '8' },
    ],
    [
      { id: 'a', goodsId: '7' },
      { id: 'a', goodsId: '8', weight: 5 },
    ],
    [{ id: 'a', goodsId: '8' }],
    [{ id: 'a', goodsId: '8', weight: 5 }],
  ],
  [
    'a draw on the stock that was there at the start, and what others have left of it',
    [{ originOrderId: null, changeWeight: 50, currentWeight: 100 }],
    [{ originOrderId: null, changeWeight: 40, currentWeight: 90 }],
    [{ originOrderId: null, changeWeight: 50, currentWeight: 60 }],
    [{ originOrderId: null, changeWeight: 40, currentWeight: 60 }],
  ],
  [
    'two lines of one product, which bear its number',
    [
      { id: '7', goodsId: '7', price: 50 },
      { id: '7', goodsId: '7', price: 60 },
    ],
    [
      { id: '7', goodsId: '7', price: 50 },
      { id: '7', goodsId: '7', price: 61 },
    ],
    [{ id: '7', goodsId: '7', price: 60 }],
    [{ id: '7', goodsId: '7', price: 61 }],
  ],
  [
    'papers that both have added to one kind',
    [{ futuresPurchaseOrderAttachmentType: 5, attachmentInfo: [{ url: 'a' }] }],
    [{ futuresPurchaseOrderAttachmentType: 5, attachmentInfo: [{ url: 'a' }, { url: 'b' }] }],
    [{ futuresPurchaseOrderAttachmentType: 5, attachmentInfo: [{ url: 'a' }, { url: 'c' }] }],
    [{ futuresPurchaseOrderAttachmentType: 5, attachmentInfo: [{ url: 'a' }, { url: 'c' }, { url: 'b' }] }],
  ],
  [
    'an order that the user has changed',
    [{ id: 1 }, { id: 2 }],
    [{ id: 2 }, { id: 1 }],
    [{ id: 1 }, { id: 2 }, { id: 3 }],
    [{ id: 2 }, { id: 1 }, { id: 3 }],
  ],
])('tells rows apart that the gateway has not numbered: %s', (_, old, mine, fresh, merged) => {
  expect(mergeChanges(old, mine, fresh)).toEqual(merged)
})

it('lets the user’s word stand: a row that he has removed goes, one that he has changed stays; or the other one’s', () => {
  const row = (id: number | '', weight: number) => ({ id, weight })
  const old = [row(1, 100), row(2, 100)]
  expect(mergeChanges(old, [row(1, 100)], [row(1, 100), row(2, 80)])).toEqual([row(1, 100)])
  const shrunk = (winner: 'mine' | 'fresh') =>
    mergeChanges(old, [row(1, 100), row(2, 80)], [row(1, 100)], winner)
  expect([shrunk('mine'), shrunk('fresh')]).toEqual([
    [row(1, 100), row('', 80)],
    [row(1, 100), row('', 100)],
  ])
  const both = (winner: 'mine' | 'fresh') =>
    mergeChanges({ memo: 'a', price: 1 }, { memo: 'b', price: 1 }, { memo: 'c', price: 2 }, winner)
  expect([both('mine'), both('fresh')]).toEqual([
    { memo: 'b', price: 2 },
    { memo: 'c', price: 2 },
  ])
})

it.each([
  ['another one of the same name', ['1', '甲'], ['2', '甲'], ['3', '乙'], ['2', '甲']],
  ['a typed name, when a colleague has chosen', ['1', '甲'], [null, '甲'], ['3', '乙'], [null, '甲']],
  ['a typed name that the gateway has numbered', [null, null], [null, '丙'], ['9', '丙'], ['9', '丙']],
  ['a second one of the same name, not saved yet', ['1', '甲'], [null, '甲'], ['1', '甲'], [null, '甲']],
  ['a colleague’s choice', ['1', '甲'], ['1', '甲'], ['2', '乙'], ['2', '乙']],
])('takes an id and its name for one choice: %s', (_, ...versions) => {
  const [old, mine, fresh, merged] = versions.map(([customerId, customerName]) => ({
    customerId,
    customerName,
  }))
  expect(mergeChanges(old, { ...mine, memo: 'a' }, { ...fresh, memo: '' })).toEqual({ ...merged, memo: 'a' })
})

it.each([
  ['12.50', '12.5', true],
  ['0.30', 0.3, true],
  ['6222021234567890123', '6222021234567890124', false],
  ['0012', '12', false],
  ['1e3', '1000', false],
])('tells a corrected number from one that is only written otherwise: %s and %s', (old, typed, isSame) => {
  expect(mergeChanges({ value: old }, { value: typed }, { value: old })).toEqual({
    value: isSame ? old : typed,
  })
})

it('finds a new row again that the gateway has numbered and completed, and only there', () => {
  const mine = { rows: [...base.rows, { id: '', price: '60.0', weight: 100 }] }
  const added = { id: '9', price: 60, weight: 100, amount: 6000 }
  const saved = { rows: [...base.rows, added] }
  for (const [fresh, isThere] of [
    [saved, true],
    [base, false],
  ] as const)
    expect(holds(fresh, mergeChanges(base, mine, fresh as typeof mine))).toBe(isThere)
})
