import * as storageApi from '@/api/erp/storage'
import type { StorageList, StorageRow } from '@/api/erp/storage'
import { Access } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'
import { checkStockRange } from '../../lists/ranges'
import type { Register } from '../../lists/register'

const FORM = '/pages/information/archives/warehouse/form'

export const warehouses: Register<StorageRow, StorageList> = {
  name: '店仓',
  idField: 'id',
  keywordField: 'keyWord',
  hint: '请输入店仓名称',
  chooserHint: '请输入店仓名称',
  filterBar: {
    sort: 'warehouseStore',
    date: '创建店仓日期',
    range: { title: '库存数量', check: checkStockRange },
  },
  load: storageApi.list,
  rowsOf: result => result.displayVoPageInfo.list,
  allOf: result => ({
    id: '',
    storageName: '全部店仓',
    inventoryQuantityDesc: result.totalInventoryQuantityDesc,
  }),
  totalsOf: result => [{ label: '店仓总数：', value: result.storageTotal ?? 0 }],
  toQuery: filter => ({
    inventoryWeightMin: filter.min,
    inventoryWeightMax: filter.max,
    createTimeStart: filter.createTime[0],
    createTimeEnd: filter.createTime[1],
    sortFlag: filter.sort && Number(filter.sort),
  }),
  toCard: row => ({
    name: row.storageName,
    note: row.storageCode ?? '',
    lines: [{ label: '库存数量（kg）：', value: row.inventoryQuantityDesc || 0, isFigure: true }],
  }),
  newRoute: name => buildRoute(FORM, { title: '新增店仓', name }),
  editRoute: ({ id }) => buildRoute(FORM, { type: Access.edit, title: '编辑店仓', id }),
  viewRoute: ({ id }) => buildRoute(FORM, { type: Access.view, title: '店仓详情', id }),
  checkDelete: ({ id, version }) => storageApi.checkDelete({ id, version }),
  remove: ({ id, version }) => storageApi.remove({ id, version }),
  canRemove: ({ isDeletable }) => isDeletable !== 0,
}
