import { reshape } from '@/api/envelope'
import * as categoryApi from '@/api/erp/category'
import * as customerApi from '@/api/erp/customer'
import type { CustomerList, CustomerRow } from '@/api/erp/customer'
import * as supplierApi from '@/api/erp/supplier'
import type { SupplierList, SupplierRow } from '@/api/erp/supplier'
import { hasMenu } from '@/mixins/commonMixins'
import { buildRoute } from '@/shell/routes'
import { DEFAULT_AVATAR } from '@/utils/defaultAvatar'
import type { Filter, Register } from '../../lists/register'
import { checkAmountRange } from '../../lists/ranges'

const CUSTOMER = '/pages/information/archives/member/customer'
const SUPPLIER = '/pages/information/archives/member/supplier'

// Swapped on purpose: receivables need the menu of payments, payables that of collections.
export const seesReceivables = () => hasMenu('/pages/information/financial/payment/list')
export const seesPayables = () => hasMenu('/pages/information/financial/collection/list')

const toQuery = (filter: Filter) => ({
  sortFlag: filter.sort,
  isActive: filter.state ? [filter.state - 1] : [],
  createTimeStart: filter.createTime[0] ?? null,
  createTimeEnd: filter.createTime[1] ?? null,
  amountOwedMin: filter.min || null,
  amountOwedMax: filter.max || null,
})

export const loadCategories = () =>
  reshape(categoryApi.list({ pageNum: 1, pageSize: 1000 }), ({ list }) =>
    list.map(row => ({ label: row.customerCategoryName, value: row.customerCategoryList })),
  )

const amountLine = (label: string, isShown: boolean, amount: string) =>
  isShown ? [{ label, value: amount || 0, isPrice: true }] : []

const customerFilter = {
  category: { all: '全部分类', load: loadCategories },
  sort: 'customerSort',
  date: '创建客户日期',
  range: { title: '应收欠款', check: checkAmountRange },
}
const supplierFilter = {
  sort: 'supplierSort',
  date: '创建供应商日期',
  range: { title: '应付款项', check: checkAmountRange },
}

export const customers: Register<CustomerRow, CustomerList> = {
  name: '客户',
  idField: 'customerId',
  keywordField: 'keyWord',
  hint: '请输入客户名称、联系人、电话、编码',
  chooserHint: '请输入客户名称、电话',
  filterBar: { ...customerFilter, state: '客户状态' },
  chooserFilterBar: customerFilter,
  load: customerApi.list,
  rowsOf: result => result.customerDisplayVos.list,
  totalsOf: result => [
    { label: '客户总数：', value: result.customerTotal ?? 0 },
    { label: '欠款客户：', value: result.debtCustomerTotal ?? 0 },
    ...amountLine('应收欠款：', seesReceivables(), result.debtAmountTotalDesc ?? ''),
  ],
  toQuery: filter => ({
    ...toQuery(filter),
    customerCategoryList: filter.category === null ? [] : [filter.category],
  }),
  chooserQuery: { isActive: [1] },
  unusable: '已禁用',
  toCard: row => ({
    picture: row.customerPic || DEFAULT_AVATAR,
    name: row.customerName,
    note: row.customerNo,
    lines: amountLine('应收欠款：', seesReceivables(), row.amountDesc),
  }),
  newRoute: name => buildRoute(`${CUSTOMER}/form`, { name }),
  editRoute: ({ customerId }) => buildRoute(`${CUSTOMER}/form`, { title: '编辑客户', id: customerId }),
  viewRoute: ({ customerId }) => buildRoute(`${CUSTOMER}/view`, { id: customerId }),
  checkDelete: ({ customerId, version }) => customerApi.checkDelete({ id: customerId, version }),
  remove: ({ customerId, version }) => customerApi.remove({ id: customerId, version }),
}

export const suppliers: Register<SupplierRow, SupplierList> = {
  name: '供应商',
  idField: 'id',
  keywordField: 'keyword',
  hint: '请输入供应商名称、联系人、电话、编码',
  chooserHint: '请输入供应商名称、电话',
  filterBar: { ...supplierFilter, state: '供应商状态' },
  chooserFilterBar: supplierFilter,
  load: supplierApi.list,
  rowsOf: result => result.supplierDisplayVos.list,
  totalsOf: result => [
    { label: '供应商总数：', value: result.supplierTotal ?? 0 },
    { label: '欠款供应商：', value: result.debtSupplierTotal ?? 0 },
    ...amountLine('应付款项：', seesPayables(), result.debtAmountTotalDesc ?? ''),
  ],
  toQuery,
  chooserQuery: { isActive: [1] },
  unusable: '已禁用',
  toCard: row => ({
    picture: row.supplierPic || DEFAULT_AVATAR,
    name: row.supplierName,
    note: row.supplierNo,
    lines: amountLine('应付款项：', seesPayables(), row.amountDesc),
  }),
  newRoute: name => buildRoute(`${SUPPLIER}/form`, { name }),
  editRoute: ({ id }) => buildRoute(`${SUPPLIER}/form`, { title: '编辑供应商', id }),
  viewRoute: ({ id }) => buildRoute(`${SUPPLIER}/view`, { id }),
  checkDelete: ({ id, version }) => supplierApi.checkDelete({ id, version }),
  remove: ({ id, version }) => supplierApi.remove({ id, version }),
}
