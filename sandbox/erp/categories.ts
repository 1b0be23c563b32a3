/** The categories of customers. */
import { FOR_CALLER } from '../../src/api/envelope.ts'
import * as categoryApi from '../../src/api/erp/category.ts'
import type { CategoryRecord } from '../../src/api/erp/category.ts'
import { pageOf } from '../http.ts'
import { claimEntry, demandText, findEntry, removeEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import type { Books, Category } from './books.ts'
import type { BooksRouter } from './context.ts'
import { matches } from '../lists.ts'
import { saveEntry, type Register } from './registers.ts'

const customersIn = ({ customers }: Books, id: string) =>
  customers.filter(({ customerCategory }) => customerCategory === id)

const categories: Omit<Register<Category, CategoryRecord>, 'related'> = {
  rows: books => books.categories,
  accept({ books }, body, old) {
    const name = demandText(body.dictValue, '请输入分类名称')
    if (old && customersIn(books, old.id).length) throw new Refusal('该分类下存在客户，无法修改')
    if (books.categories.some(other => other !== old && other.name === name))
      throw new Refusal('分类已存在', FOR_CALLER)
    return { name }
  },
}

export function serveCategories({ serve }: BooksRouter) {
  serve(categoryApi.list, ({ books }, query) =>
    pageOf(
      books.categories
        .filter(({ name }) => matches(query.keyword, name))
        .map(({ id, version, name, isBuiltIn }) => ({
          id,
          version,
          customerCategoryName: name,
          customerCategoryNameNumber: customersIn(books, id).length,
          isDefault: isBuiltIn ? (1 as const) : (0 as const),
          customerCategoryList: id,
        })),
      query,
    ),
  )
  serve(categoryApi.checkRelations, ({ books }, id) => {
    const customers = customersIn(books, findEntry(books.categories, id).id)
    const displayVos = customers.map(({ id, customerName, customerNo }) => ({
      customerId: id,
      customerName,
      customerNo,
    }))
    return { isCheck: !customers.length, displayVos }
  })
  serve(categoryApi.save, (context, body) => {
    saveEntry(context, categories, body)
    return null
  })
  serve(categoryApi.remove, ({ books }, key) => {
    const category = claimEntry(books.categories, key)
    if (category.isBuiltIn) throw new Refusal('默认分类无法删除')
    if (customersIn(books, category.id).length) throw new Refusal('该分类下存在客户，无法删除')
    removeEntry(books.categories, category)
    return null
  })
}
