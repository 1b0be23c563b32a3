/** Futures purchases: the contract, its landed cost and its way through the stages. */
import { SaveScenes } from '../../src/api/erp/documents.ts'
import * as futuresApi from '../../src/api/erp/futures.ts'
import {
  FuturesSide,
  Stage,
  stageDateFields,
  stageNames,
  type FuturesStageRecord,
} from '../../src/api/erp/futures.ts'
import * as futuresPurchaseApi from '../../src/api/erp/futuresPurchase.ts'
import type { FuturesPurchase } from '../../src/api/erp/futuresPurchase.ts'
import { nameOf } from '../dictionaries.ts'
import { claimEntry, findEntry, touch } from '../records.ts'
import { Refusal } from '../router.ts'
import { demandRight } from '../uac/rights.ts'
import { computeAmountDue, originAmountOf, weightOf } from './amounts.ts'
import { readFuturesContent, toDate, toFigure, toId } from './bodies.ts'
import { isPosted, recordOperation, tradesOf, type Books, type Contract, type Trade } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import {
  describeBilling,
  describeProduct,
  describeSupplierSide,
  describeTrade,
  storageNameOf,
} from './descriptions.ts'
import { tradeKinds } from './documentKinds.ts'
import { showMoney, showUnitPrice, showWeight, sumOf, times } from './figures.ts'
import { timeOf } from '../lists.ts'
import { paidOf } from './money.ts'
import { describePurchaseLines, describePurchaseRow } from './purchases.ts'
import { drawingOn } from './related.ts'
import { listOrders } from './search.ts'
import { contractOf, describeFutures, isOnTheWay, stagesOfSales } from './stages.ts'
import { copyTrade, removeTrade, saveTrade, STATUS_CHANGED } from './trades.ts'

const showAmount = (amount: unknown) =>
  amount === null || amount === undefined ? '' : showMoney(Number(amount))

function load({ books }: BooksContext, id: string): FuturesPurchase {
  const purchase = findEntry(tradesOf(books, 'futuresPurchase'), id)
  const { stages, ...contract } = purchase.contract!
  return {
    ...describeTrade(books, purchase),
    ...describeSupplierSide(books, purchase),
    ...describeFutures(books, purchase),
    ...contract,
    futuresPurchaseOrderStage: stages.at(-1)?.stageType ?? 0,
    countryDesc: nameOf('goods_country', contract.country),
    currentRateDesc: String(contract.currentRate ?? ''),
    tariffRateDesc: String(contract.tariffRate ?? ''),
    vatRateDesc: String(contract.vatRate ?? ''),
    depositAmountDesc: showAmount(contract.depositAmount),
    finalPaymentAmountDesc: showAmount(contract.finalPaymentAmount),
    taxDesc: showAmount(contract.tax),
    otherFeeAmountDesc: showAmount(contract.otherFeeAmount),
    paidAmount: paidOf(books, purchase),
    attachmentInfo: purchase.papers,
    goodsInfo: describePurchaseLines(books, purchase).map((described, index) => {
      const { weight, unitAmount } = purchase.lines[index]!
      return {
        ...described,
        foreignCurrencyUnitPrice: unitAmount,
        foreignCurrencyUnitPriceDesc: showUnitPrice(unitAmount),
        foreignCurrencyPurchaseAmount: times(weight, unitAmount),
        foreignCurrencyPurchaseAmountDesc: showMoney(times(weight, unitAmount)),
      }
    }),
  }
}

function save(context: BooksContext, body: Partial<FuturesPurchase>) {
  const lines = (body.goodsInfo ?? []).map(({ goodsId, purchaseWeight, foreignCurrencyUnitPrice }) => ({
    goodsId,
    weight: toFigure(purchaseWeight),
    unitAmount: toFigure(foreignCurrencyUnitPrice),
    draws: [],
  }))
  const fee = toFigure(body.otherFeeAmount)
  const contract: Contract = {
    country: toId(body.country),
    isNeedCg: Number(body.isNeedCg) ? 1 : 0,
    isNeedJr: Number(body.isNeedJr) ? 1 : 0,
    isExactAmount: Number(body.isExactAmount) ? 1 : 0,
    currentRate: toFigure(body.currentRate),
    tariffRate: toFigure(body.tariffRate),
    vatRate: toFigure(body.vatRate),
    depositAmount: toFigure(body.depositAmount),
    finalPaymentAmount: toFigure(body.finalPaymentAmount),
    tax: toFigure(body.tax),
    // Only a supplement may have a fee below 0.
    otherFeeAmount: fee && Number(body.scenes) !== SaveScenes.supplement ? Math.max(fee, 0) : fee,
    stages: [],
  }
  return saveTrade(context, 'futuresPurchase', body, {
    ...readFuturesContent(context, body, lines),
    contract,
  })
}

/** The deposit and the final payment are the contract's own: their stages only show them. */
function describeStages(books: Books, trade: Trade): FuturesStageRecord[] {
  const contract = isPosted(trade) ? contractOf(books, trade)?.contract : undefined
  if (!contract) return []
  const goodsInfo = trade.lines.map(({ goodsId, weight, unitAmount }) => ({
    ...describeProduct(books, goodsId),
    weightDesc: showWeight(weight),
    unitAmountDesc: showUnitPrice(unitAmount),
  }))
  const { depositAmount, finalPaymentAmount } = contract
  // A sale is signed on its own day, not with the purchase that it follows.
  const signature = !trade.contract && { creator: trade.businessUserName, stageTime: timeOf(trade.postedAt!) }
  const own = (record: FuturesStageRecord): Partial<Record<Stage, Partial<FuturesStageRecord>>> => ({
    [Stage.signed]: { stageDate: trade.orderDate, goodsInfo, ...signature },
    [Stage.marginPaid]: { marginAmountDesc: showAmount(record.marginAmount) },
    [Stage.depositPaid]: { depositAmount, depositAmountDesc: showAmount(depositAmount) },
    [Stage.balancePaid]: { finalPaymentAmount, finalPaymentAmountDesc: showAmount(finalPaymentAmount) },
    [Stage.stored]: { storageName: storageNameOf(books, record.storageId) },
  })
  return contract.stages
    .filter(({ stageType }) => trade.contract ?? stagesOfSales.includes(stageType))
    .map(record => ({
      ...record,
      id: `${trade.id}${record.stageType}`,
      stageTypeDesc: stageNames[record.stageType],
      stageDate: record[stageDateFields[record.stageType]] ?? record.stageTime?.slice(0, 10),
      ...own(record)[record.stageType],
    }))
}

const requiredDates: Partial<Record<Stage, string>> = {
  [Stage.shipped]: '发货日期',
  [Stage.arrived]: '到港日期',
  [Stage.cleared]: '清关日期',
  [Stage.stored]: '入库日期',
}

/** A stage that was reached before keeps who recorded it. */
function readStage(
  { books, person, now }: BooksContext,
  stageType: Stage,
  sent?: FuturesStageRecord,
  old?: FuturesStageRecord,
): FuturesStageRecord {
  const date = toDate(sent?.[stageDateFields[stageType]])
  if (requiredDates[stageType] && !date) throw new Refusal(`${requiredDates[stageType]}未填写`)
  if (stageType === Stage.stored && !sent?.storageId) throw new Refusal('入库店仓未填写')
  return {
    stageType,
    [stageDateFields[stageType]]: date,
    attachmentInfo: sent?.attachmentInfo ?? [],
    creator: old?.creator ?? person.nickName,
    stageTime: old?.stageTime ?? timeOf(now),
    ...(stageType === Stage.marginPaid && { marginAmount: toFigure(sent?.marginAmount) }),
    ...(stageType === Stage.stored && { storageId: findEntry(books.storages, sent?.storageId, '店仓').id }),
  }
}

/** Forward or back; stages above the new one are forgotten. */
function changeStage(context: BooksContext, body: Partial<Parameters<typeof futuresApi.changeStage>[0]>) {
  const { books, person, now } = context
  demandRight(context, tradeKinds.futuresPurchase.rights.save)
  const purchase = claimEntry(tradesOf(books, 'futuresPurchase'), body)
  if (!isPosted(purchase)) throw new Refusal(STATUS_CHANGED)
  const old = purchase.contract!
  const target = Number(body.stageType) as Stage
  if (!stageNames[target] || (target > Stage.stored && !old.isNeedJr)) throw new Refusal('订单状态不正确')

  const recordOf = (list: FuturesStageRecord[] | undefined, stage: Stage) =>
    stage <= target ? list?.find(({ stageType }) => Number(stageType) === stage) : undefined
  const contract: Contract = {
    ...old,
    depositAmount: toFigure(recordOf(body.list, Stage.depositPaid)?.depositAmount) ?? old.depositAmount,
    finalPaymentAmount:
      toFigure(recordOf(body.list, Stage.balancePaid)?.finalPaymentAmount) ?? old.finalPaymentAmount,
    stages: (Object.keys(stageNames).map(Number) as Stage[])
      .filter(stage => stage <= target)
      .map(stage => readStage(context, stage, recordOf(body.list, stage), recordOf(old.stages, stage))),
  }
  const storageId = recordOf(contract.stages, Stage.stored)?.storageId ?? null
  // Only futures sales follow the goods wherever they lie.
  const moved = drawingOn(books, purchase.id).find(
    trade => isPosted(trade) && trade.category !== 'futuresSale',
  )
  if (moved && storageId !== purchase.storageId)
    throw new Refusal(`货物已被单据${moved.orderNo}调用，无法撤销入库或更换店仓`)
  const amountDue = computeAmountDue('futuresPurchase', { ...purchase, contract })
  if (amountDue < paidOf(books, purchase))
    throw new Refusal(`应付金额不能小于已付金额 ${paidOf(books, purchase)}`)

  touch(Object.assign(purchase, { contract, storageId, amountDue }), now)
  recordOperation(books, purchase.id, `状态修改为${stageNames[target]}`, person.nickName, now)
  return null
}

export function serveContracts({ serve }: BooksRouter) {
  serve(futuresPurchaseApi.list, ({ books }, query) =>
    listOrders(books, 'futuresPurchase', query, purchase => ({
      ...describePurchaseRow(books, purchase),
      ...describeFutures(books, purchase),
      billingStatusDesc: describeBilling(books, purchase),
    })),
  )
  serve(futuresPurchaseApi.statistics, ({ books }) => {
    const purchases = tradesOf(books, 'futuresPurchase').filter(purchase => isOnTheWay(books, purchase))
    return {
      totalNumberOnWayDesc: showWeight(sumOf(purchases, weightOf)),
      totalValueOnWayDesc: showMoney(sumOf(purchases, originAmountOf)),
      totalOrderQuantityOnWayDesc: String(purchases.length),
    }
  })
  serve(futuresPurchaseApi.load, load)
  serve(futuresPurchaseApi.save, save)
  serve(futuresPurchaseApi.remove, (context, request) => removeTrade(context, 'futuresPurchase', request))
  serve(futuresPurchaseApi.copy, (context, id) => copyTrade(context, 'futuresPurchase', id))
  serve(futuresApi.stages, ({ books }, { orderId, scenes }) =>
    describeStages(
      books,
      findEntry(
        tradesOf(books, Number(scenes) === FuturesSide.sale ? 'futuresSale' : 'futuresPurchase'),
        orderId,
      ),
    ),
  )
  serve(futuresApi.changeStage, changeStage)
}
