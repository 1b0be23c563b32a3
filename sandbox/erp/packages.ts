/** What a combination is made of. It is listed, loaded and deleted together with the goods. */
import type { PackagePart, PackageRecord } from '../../src/api/erp/package.ts'
import { isEqual, isGreater, sum } from '../../src/utils/decimal.ts'
import { demandKey, nameOf } from '../dictionaries.ts'
import { demandText, findEntry, pick } from '../records.ts'
import { Refusal } from '../router.ts'
import { numberEntry, type Books, type Package } from './books.ts'
import { chooseNumber, demandFigures, demandNamed, type Register } from './registers.ts'
import { relatedTo } from './related.ts'

/** With the names and pictures that their goods have now. */
export const describeParts = (books: Books, parts: PackagePart[] = []): PackagePart[] =>
  parts.map(({ id, percent }) => {
    // Read from the goods each time, so what a client sends as name or picture is ignored. The
    // percent becomes a number, which lets recipeOf treat '50' and 50 alike.
    const goods = findEntry(books.goods, id)
    return {
      ...pick(goods, ['id', 'goodsName', 'goodsNo']),
      countryDesc: nameOf('goods_country', goods.country),
      plantNo: goods.plantNo ?? '',
      url: goods.attachmentDtos?.[0]?.url ?? '',
      percent: Number(percent),
    }
  })

/**
 * The shares must be known to be figures before they are compared and added. Duplicates are looked
 * for last: the same goods twice at 50 pass the sum of 100 but leave one id for two parts.
 */
function readParts(books: Books, sent: PackagePart[] = []) {
  const shares = sent.map(({ percent }) => percent)
  demandFigures(...shares)
  if (!shares.every(share => isGreater(share, 0))) throw new Refusal('商品比例不能为0%')
  if (!isEqual(sum(shares), 100)) throw new Refusal('商品比例相加要等于100%')
  const parts = describeParts(books, sent)
  if (new Set(parts.map(({ id }) => id)).size < parts.length) throw new Refusal('组合中存在重复商品')
  return parts
}

/**
 * Reduces the parts to what counts as the recipe. Sorting makes the order irrelevant, and a
 * renamed product or a new picture is no change.
 */
const recipeOf = (parts: PackagePart[] = []) =>
  parts
    .map(({ id, percent }) => `${id}:${percent}`)
    .toSorted()
    .join()

export const packages: Omit<Register<Package, PackageRecord>, 'related'> = {
  rows: books => books.packages,
  accept({ books }, body, old) {
    demandNamed(books.suppliers, body.supplierId, old?.supplierId)
    const parts = readParts(books, body.erpArchivesPackageGoodsDtoList)
    // A new combination has no old recipe and skips this test. Once documents refer to it, its
    // goods and shares are fixed, while name, memo and the other fields can still be edited.
    const isRecomposed = old && recipeOf(old.erpArchivesPackageGoodsVos) !== recipeOf(parts)
    if (isRecomposed && relatedTo.product(books, old.id).length)
      throw new Refusal('该组合存在关联单据，无法修改组合商品')
    // The parts stored are the checked ones from readParts, not those of the body. As with the
    // other registers, an existing number outlasts every edit.
    return {
      ...pick(body, ['packageEnName', 'plantNo', 'memo', 'supplierId', 'supplierName']),
      packageName: demandText(body.packageName, '请输入组合名称'),
      packageCategory: String(demandKey('goods_category', body.packageCategory, '请选择组合分类')),
      country: String(demandKey('goods_country', body.country, '请选择原产国')),
      packageNo:
        old?.packageNo ??
        chooseNumber(
          body.packageNo,
          books.packages.map(({ packageNo }) => packageNo),
          () => numberEntry(books, 'ZU'),
        ),
      attachmentDtos: body.attachmentDtos ?? [],
      erpArchivesPackageGoodsVos: parts,
      onSale: body.onSale ? 1 : 0,
    }
  },
}
