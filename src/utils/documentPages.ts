/** Where each kind of document or register entry is seen, so that records can lead to each other. */
import type { Id } from '@/api/envelope'
import type { RelatedDocument } from '@/api/erp/shared'
import { hasMenu } from '@/mixins/commonMixins'
import type { DocumentListPath, RecordPagePath } from '@/queries'
import { tappable } from '@/shell/keys'
import { buildRoute } from '@/shell/routes'
import { jump } from './navigate'

const BUSINESS = '/pages/information'

/** What answers call the kind, its own page, and its list. Register entries are only named by their code. */
interface Kind {
  name?: string
  page: RecordPagePath
  list?: DocumentListPath
}

const kinds: Record<number, Kind> = {
  10010: {
    name: '现货进货单',
    page: `${BUSINESS}/stock/invoice/view`,
    list: `${BUSINESS}/stock/invoice/index`,
  },
  10020: {
    name: '期货进货单',
    page: `${BUSINESS}/stock/fetures/view`,
    list: `${BUSINESS}/stock/fetures/index`,
  },
  10031: {
    name: '进货退货单',
    page: `${BUSINESS}/stock/returnPurchase/view`,
    list: `${BUSINESS}/stock/returnPurchase/index`,
  },
  20010: {
    name: '现货销售单',
    page: `${BUSINESS}/sale/invoice/view`,
    list: `${BUSINESS}/sale/invoice/index`,
  },
  20020: {
    name: '期货销售单',
    page: `${BUSINESS}/sale/fetures/view`,
    list: `${BUSINESS}/sale/fetures/index`,
  },
  20031: {
    name: '销售退货单',
    page: `${BUSINESS}/sale/returnPurchase/view`,
    list: `${BUSINESS}/sale/returnPurchase/index`,
  },
  30010: {
    name: '库存调整单',
    page: `${BUSINESS}/store/revision/view`,
    list: `${BUSINESS}/store/revision/index`,
  },
  40010: {
    name: '收款单',
    page: `${BUSINESS}/financial/collection/detail`,
    list: `${BUSINESS}/financial/collection/list`,
  },
  40020: {
    name: '付款单',
    page: `${BUSINESS}/financial/payment/detail`,
    list: `${BUSINESS}/financial/payment/list`,
  },
  11111: { page: `${BUSINESS}/archives/member/customer/view` },
  11112: { page: `${BUSINESS}/archives/product/goods/view` },
  11113: { page: `${BUSINESS}/archives/product/combination/view` },
}

/** The route of a related record's own page; undefined for a kind that has none. */
export function documentRoute(entry: RelatedDocument) {
  const kind = kinds[Number(entry.documentType || entry.orderCategory)]
  return kind && buildRoute(kind.page, { id: entry.documentId || entry.orderId || '' })
}

/** What an answer says of a document in words. */
interface NamedDocument {
  /** Such as "现货销售单"; a note may follow. */
  kind?: string
  id?: Id | null
  /** Its number, or another text that its list is searched for. */
  keyword?: string | null
  /** In place of a text: the list holds the documents of these customers or suppliers alone. */
  partnerIds?: Id[]
}

/** The document's own page, or without an id its list, searched for it: for those whose menu has that list. */
export function findDocument({ kind: name = '', id, keyword, partnerIds = [] }: NamedDocument) {
  const kind = Object.values(kinds).find(other => other.name && name.startsWith(other.name))
  if (!kind) return
  if (id) return buildRoute(kind.page, { id })
  const search = partnerIds.length ? { partnerIds: partnerIds.join(',') } : keyword && { keyword }
  return search && kind.list && hasMenu(kind.list) ? buildRoute(kind.list, search) : undefined
}

export function openDocument(document: NamedDocument) {
  const route = findDocument(document)
  if (route) jump(route)
}

/** Makes a row the link to its document: `v-bind="linkTo({ kind, keyword })"`. What can't be opened is no link. */
export function linkTo(document: NamedDocument) {
  const route = findDocument(document)
  return { ...tappable(route, 'link'), onClick: route && (() => jump(route)) }
}
