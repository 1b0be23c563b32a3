import { BEEF } from '../../dictionaries.ts'
import type { AttachmentFile } from '../../../src/api/erp/shared.ts'
import { numberEntry, stamp, type Books } from '../books.ts'
import {
  bankSamples,
  categorySamples,
  closedSamples,
  customerSamples,
  goodsSamples,
  setSamples,
  storageSamples,
  supplierSamples,
} from './catalog.ts'

const isOpen = (name: string): 0 | 1 => (closedSamples.includes(name) ? 0 : 1)

/** Fills the registers. Returns what each product costs on average. */
export function writeRegisters(books: Books, at: number, categories: string[], pictures: AttachmentFile[]) {
  const prices = new Map<string, number>()
  for (const name of categorySamples) books.categories.push({ ...stamp(books, at), name })
  for (const [storageName, addressDetail, addressProvince, addressCity] of storageSamples)
    books.storages.push({
      ...stamp(books, at),
      storageName,
      storageFullName: storageName,
      storageCode: numberEntry(books, 'CK'),
      addressProvince,
      addressCity,
      addressDetail,
    })
  for (const [accountName, initAmount] of Object.entries(bankSamples))
    books.accounts.push({
      ...stamp(books, at),
      accountName,
      accountCode: numberEntry(books, 'ZH'),
      initAmount,
    })
  customerSamples.forEach(([customerName, contactPersonName, category], index) =>
    books.customers.push({
      ...stamp(books, at),
      customerName,
      customerNo: numberEntry(books, 'KH'),
      customerTelephone: `1390000${String(1201 + index * 37)}`,
      contactPersonName,
      customerCategory: books.categories[category + 1]!.id,
      initialInfund: index % 4 === 0 ? 12_000 + index * 1500 : null,
      address: [
        { addressProvince: '上海市', addressCity: '宝山区', addressDetail: `江杨北路${98 + index}号` },
      ],
      isActive: isOpen(customerName),
    }),
  )
  supplierSamples.forEach(([supplierName, contactPersonName], index) =>
    books.suppliers.push({
      ...stamp(books, at),
      supplierName,
      supplierNo: numberEntry(books, 'GYS'),
      supplierTelephone: `1370000${String(2410 + index * 53)}`,
      contactPersonName,
      initialPayment: index === 0 ? 86_000 : null,
      isActive: isOpen(supplierName),
    }),
  )
  const samples = goodsSamples.filter(([, , category]) => categories.includes(category))
  samples.forEach(
    ([goodsName, goodsEnName, goodsCategory, country, plantNo, standard, leanRatio, price], index) => {
      const goods = {
        ...stamp(books, at),
        type: 0 as const,
        goodsName,
        goodsEnName,
        goodsNo: numberEntry(books, 'SP'),
        goodsCategory,
        country,
        plantNo,
        standard,
        leanRatio,
        // The label in the sample pictures is that of the first goods.
        attachmentDtos: index ? [] : pictures.filter(({ name }) => name === '外箱标签.jpg'),
        initialWeight: index % 6 === 0 ? 1500 : null,
        initialUnitAmount: index % 6 === 0 ? price : null,
        onSale: isOpen(goodsName),
      }
      books.goods.push(goods)
      prices.set(goods.id, price)
    },
  )
  for (const { name, country, plantNo, parts, price } of setSamples) {
    const set = {
      ...stamp(books, at),
      packageName: name,
      packageNo: numberEntry(books, 'ZU'),
      packageCategory: BEEF,
      country,
      plantNo,
      attachmentDtos: [],
      erpArchivesPackageGoodsVos: books.goods
        .filter(({ goodsName }) => goodsName in parts)
        .map(({ id, goodsName, goodsNo, plantNo }) => ({
          id,
          goodsName,
          goodsNo,
          plantNo: plantNo ?? '',
          countryDesc: '乌拉圭',
          percent: parts[goodsName]!,
        })),
      onSale: isOpen(name),
    }
    books.packages.push(set)
    if (price) prices.set(set.id, price)
  }
  const { id, version } = stamp(books, at)
  books.homepage = {
    id,
    version,
    moduleType1: '40',
    moduleType2: '10',
    moduleType3: '60',
    moduleType4: '30',
    moduleType5: '20',
  }
  return prices
}
