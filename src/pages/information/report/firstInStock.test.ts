import { expect, it } from 'vitest'
import { booksOf } from '../../../../sandbox/erp/state'
import { done, startSandbox } from '../../../../sandbox/testing'
import { emptyFilter } from '../lists/register'
import { loadFirstInStock } from './firstInStock'

it('the purchases of goods are those of the chosen warehouse', async () => {
  const { storages } = booksOf(startSandbox('20001').state, '601')
  const page = { pageNum: 1, pageSize: 1000 }
  for (const { id: warehouse, storageName } of storages.slice(1)) {
    const { list } = await done(loadFirstInStock('牛腱子', { ...emptyFilter(), warehouse }, page))
    expect([...new Set(list.map(({ warehouseName }) => warehouseName))]).toEqual([storageName])
  }
})
