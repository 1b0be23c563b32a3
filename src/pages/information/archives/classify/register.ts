import { reshape, type PageResult } from '@/api/envelope'
import * as categoryApi from '@/api/erp/category'
import type { CustomerCategory } from '@/api/erp/category'
import type { Register } from '../../lists/register'

/** The document type that leads to a customer's page. */
const CUSTOMER = 11111

export const categories: Register<CustomerCategory, PageResult<CustomerCategory>> = {
  name: '分类',
  idField: 'id',
  keywordField: 'keyword',
  hint: '请输入分类名称',
  chooserHint: '请输入分类名称',
  load: categoryApi.list,
  rowsOf: result => result.list,
  toCard: row => ({
    name: row.customerCategoryName,
    lines: [{ label: '分类人数：', value: row.customerCategoryNameNumber ?? 0, isFigure: true }],
  }),
  checkDelete: ({ id }) =>
    reshape(categoryApi.checkRelations(id), ({ isCheck, displayVos }) => ({
      isCheck,
      forcedEditResultDetailVOS: displayVos.map(({ customerId, customerName, customerNo }) => ({
        orderCategory: CUSTOMER,
        orderCategoryDesc: customerName,
        orderNo: customerNo,
        orderId: customerId,
      })),
    })),
  inTheWayTitle: '关联客户',
  remove: ({ id, version }) => categoryApi.remove({ id, version }),
  canRemove: ({ isDefault }) => !isDefault,
}
