import { expect, it } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import { emptyFilter, type Register } from '../lists/register'
import { accounts } from './account/register'
import { categories } from './classify/register'
import { customers, suppliers } from './member/registers'
import { combinations, goods } from './product/registers'
import { warehouses } from './warehouse/register'

const registers: Register[] = [accounts, categories, customers, suppliers, combinations, goods, warehouses]

it.each(registers.map(register => [register.name, register] as const))(
  '%s: a record goes only as it was seen, and each filter of the panel counts',
  async (_, register) => {
    const sent: unknown[] = []
    setTransport(async ({ record }) => {
      sent.push(record)
      return acceptedWith(null)
    })
    await register.remove({ id: '9', customerId: '9', version: 3 })
    expect(sent).toEqual([expect.objectContaining({ id: '9', version: 3 })])

    const { date, range } = register.filterBar ?? {}
    const chosen = {
      ...(date && { createTime: ['2025-06-01', '2025-06-18'] }),
      ...(range && { min: '5', max: '90' }),
    }
    const query = Object.values(register.toQuery?.({ ...emptyFilter(), ...chosen }) ?? {})
    expect(query).toEqual(expect.arrayContaining(Object.values(chosen).flat()))
  },
)
