import { expect, it } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import { customerReconciliation, supplierReconciliation } from './reconciliations'

const payables = { beginShouldPayDesc: '100', addShouldPayDesc: '20', endShouldPayDesc: '120' }
const answer = {
  ...payables,
  supplierReconciliationDetailVos: [payables],
  initialInfundTotalDesc: '100',
  addInfundTotalDesc: '20',
  endInfundTotalDesc: '120',
  customerReconciliationVos: [{ initialInfundDesc: '100', addInfundDesc: '20', endInfundDesc: '120' }],
}

it.each([customerReconciliation, supplierReconciliation])(
  'opening, added and closing debt stand under their heads: $placeholder',
  async ({ load, captions, columns }) => {
    setTransport(async () => acceptedWith(answer))
    const { totals, rows } = (await load({ period: 1, name: '' })).result!
    const expected = ['期初 100', '本期 20', '期末 120']
    expect(captions.map((caption, place) => `${caption.slice(0, 2)} ${totals[place]}`)).toEqual(expected)
    const cells = columns
      .slice(1)
      .map(({ title, dataIndex }) => `${title.slice(0, 2)} ${rows[0]![dataIndex]}`)
    expect(cells).toEqual(expected)
  },
)
