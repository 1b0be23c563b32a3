/*
 * Answers searches for standard product names, alone or together with countries, by passing the
 * lists through one substring filter, where a blank keyword keeps all names.
 */
import * as api from '../../src/api/erp/productNames.ts'
import { entriesOf } from '../dictionaries.ts'
import { standardProducts } from '../products.ts'
import type { Router, UserContext } from '../router.ts'

const matching = (names: string[], keyword = '') => names.filter(name => name.includes(keyword.trim()))

/** Those of every category when none is named. */
function namesOf(category: unknown) {
  // A category that is not in the table finds nothing either, and then also gets the names of all
  // categories.
  const products = standardProducts[String(category)]
  return (products ? [products] : Object.values(standardProducts)).flatMap(Object.keys)
}

export function serveProductNames({ serve }: Router<UserContext>) {
  serve(api.products, (_, { keyword, businessCategory }) => matching(namesOf(businessCategory), keyword))

  serve(api.productsAndCountries, (_, { keyword }) => ({
    goodNameList: matching(namesOf(''), keyword),
    goodCountryList: matching(
      entriesOf('goods_country').map(({ dictValue }) => dictValue),
      keyword,
    ),
  }))
}
