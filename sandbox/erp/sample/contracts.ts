/** Futures contracts from the signature to the cold store, partly sold on the way. */
import { Stage, stageDateFields } from '../../../src/api/erp/futures.ts'
import { nameOf } from '../../dictionaries.ts'
import type { Contract, Trade } from '../books.ts'
import { describeProduct } from '../descriptions.ts'
import { round, showWeight } from '../figures.ts'
import { DOLLAR, tariffOf, VAT } from '../rates.ts'
import { keepPaper } from './pictures.ts'
import { TODAY, type Writer } from './writer.ts'

/** How many days ago each contract was signed: one stands at every stage. */
const ages = [370, 310, 250, 190, 130, 96, 75, 70, 64, 50, 30, 12, 5, 1]

/** The day of each stage after the signature, and its voucher. */
const timetable: [Stage, days: number, voucher?: string][] = [
  [Stage.signed, 0],
  [Stage.marginPaid, 3, '保证金水单'],
  [Stage.depositPaid, 8, '定金水单'],
  [Stage.shipped, 20, '海运提单'],
  [Stage.balancePaid, 45, '尾款水单'],
  [Stage.arrived, 62, '到港通知'],
  [Stage.cleared, 68, '放行通知'],
  [Stage.stored, 72],
  [Stage.redeemed, 80],
]

const papers: [type: number, Stage, name: string][] = [
  [1, 10, '订购单'],
  [3, 40, '正本'],
  [4, 70, '报关单'],
  [5, 70, '检疫证'],
  [8, 70, '消杀证明'],
  [9, 80, '入库单'],
]

/** Writes the stages that the contract has reached by today, with their papers. */
function advance({ files, books, dateOf, offers, plan, random }: Writer, purchase: Trade, signed: number) {
  const contract = purchase.contract!
  const { goodsId, weight } = purchase.lines[0]!
  const keep = (title: string, date: string) => {
    const facts = {
      合同号: purchase.orderNo,
      供应商: purchase.partnerName,
      品名: describeProduct(books, goodsId).goodsName,
    }
    const paper = keepPaper(files, title, {
      ...facts,
      净重: `${showWeight(weight)} kg`,
      柜号: purchase.cntrNo || '待定',
      日期: date,
    })
    return [{ ...paper, createdTime: `${date} 10:30:00` }]
  }
  for (const [stageType, days, voucher] of timetable) {
    if (signed + days > TODAY || (stageType === Stage.redeemed && !contract.isNeedJr)) return
    const date = dateOf(signed + days)
    if (stageType === Stage.stored) {
      purchase.storageId = random.choose(books.storages.slice(1)).id
      plan(signed + days, () => offers.push({ purchase, goodsId, left: weight! / 2 }))
    }
    contract.stages.push({
      stageType,
      [stageDateFields[stageType]]: date,
      attachmentInfo: voucher ? keep(voucher, date) : [],
      creator: purchase.businessUserName,
      stageTime: `${date} 16:20:00`,
      ...(stageType === Stage.marginPaid && { marginAmount: 50_000 }),
      ...(stageType === Stage.stored && { storageId: purchase.storageId }),
    })
    for (const [type, , name] of papers.filter(([, stage]) => stage === stageType))
      purchase.papers!.push({
        futuresPurchaseOrderAttachmentType: type,
        futuresPurchaseOrderStage: stageType,
        attachmentInfo: keep(name, date),
      })
  }
}

/** Half a container, with a part paid at once and the rest when it is stored. */
function sellAhead({ books, random, write, settle, plan, priceOf }: Writer, purchase: Trade, day: number) {
  const { goodsId, weight } = purchase.lines[0]!
  const customer = random.choose(books.customers)
  const half = weight! / 2
  const sale = write(day, 'futuresSale', {
    partnerId: customer.id,
    partnerName: customer.customerName,
    storageId: null,
    cntrNo: purchase.cntrNo,
    produceDate: purchase.produceDate,
    purchaseIds: [purchase.id],
    papers: purchase.papers!.slice(0, 1).map(paper => structuredClone(paper)),
    lines: [
      {
        goodsId,
        weight: half,
        unitAmount: round(priceOf(goodsId, day) * 1.04, 1),
        draws: [{ purchaseId: purchase.id, weight: half }],
      },
    ],
  })
  plan(day + 2, later => settle(later, [sale], round(sale.amountDue * 0.3, -3)))
  plan(day + 66, later => settle(later, [sale]))
}

function sign(writer: Writer, day: number, index: number, isDraft = false) {
  const { books, random, write, settle, plan, priceOf, dateOf } = writer
  const goods = random.choose(books.goods)
  const supplier = random.choose(books.suppliers)
  const has = (days: number) => !isDraft && day + days <= TODAY
  const tariffRate = tariffOf(nameOf('goods_country', goods.country))
  const taxFactor = (1 + tariffRate / 100) * (1 + VAT / 100)
  const weight = Math.round(random.between(500, 540)) * 50
  const unitAmount = round((priceOf(goods.id, day) * 0.97) / taxFactor / DOLLAR, 2)
  const value = weight * unitAmount * DOLLAR
  const contract: Contract = {
    country: String(goods.country),
    isNeedCg: index % 4 ? 0 : 1,
    isNeedJr: index % 2 ? 1 : 0,
    isExactAmount: has(68) ? 1 : 0,
    currentRate: DOLLAR,
    tariffRate,
    vatRate: VAT,
    depositAmount: has(8) ? round(value * 0.3, 2) : null,
    finalPaymentAmount: has(45) ? round(value * 0.7, 2) : null,
    tax: has(68) ? round(value * (taxFactor - 1) * random.between(0.98, 1.02), 2) : null,
    otherFeeAmount: 6500,
    stages: [],
  }
  const purchase = write(day, 'futuresPurchase', {
    partnerId: supplier.id,
    partnerName: supplier.supplierName,
    storageId: null,
    cntrNo: has(20) ? writer.numberContainer() : '',
    produceDate: has(20) ? dateOf(day + 10) : '',
    papers: [],
    contract,
    lines: [{ goodsId: goods.id, weight, unitAmount, draws: [] }],
    ...(isDraft && { postedAt: null, memo: '等工厂确认船期' }),
  })
  if (isDraft) return
  advance(writer, purchase, day)
  plan(day + 8, later => settle(later, [purchase], contract.depositAmount!))
  plan(day + 45, later => settle(later, [purchase], contract.finalPaymentAmount!))
  plan(day + 74, later => settle(later, [purchase]))
  if (day + 9 < TODAY) plan(day + 9, later => sellAhead(writer, purchase, later))
}

export function planContracts(writer: Writer) {
  ages.forEach((age, index) => writer.plan(TODAY - age, day => sign(writer, day, index)))
  writer.plan(TODAY - 2, day => sign(writer, day, 0, true))
}
