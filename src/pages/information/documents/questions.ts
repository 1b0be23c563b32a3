/*
 * Holds the texts of the dialogs that ask before a document is posted, changed, settled, left or
 * removed, or that say why a change or removal is impossible. The two standalone questions are
 * reused inside the set for sales, whose keys in turn define what a set for another form must
 * contain.
 */
import type { Confirmation } from '@/hooks/useConfirm'

export const changeQuestion: Confirmation = {
  title: '强制修改',
  subTitle: '您确认要强制修改吗？',
  desc: '强制修改后，单据产生的物流钱流影响将同步修改至全局。',
}

/** For documents that a collection settles. */
export const collectQuestion: Confirmation = {
  title: '结算单据',
  subTitle: '您确认要结算单据吗？',
  desc: '结算单据后，将新增一笔“收款单”，该收款单将关联本订单信息（客户、待结算款项），收款单成功创建并结算全部金额后，订单状态变更为“已结算”',
}

/**
 * `satisfies` checks each entry but keeps the exact keys, which `FormQuestions` is built from.
 */
export const salesQuestions = {
  post: {
    title: '单据过账',
    subTitle: '您确认要过账单据吗？',
    desc: '单据过账后，将在列表生成一条“已过账”的单据记录，“已过账“单据视为未结算，需手动生成收付款凭证为单据标记结算。',
  },
  change: changeQuestion,
  settle: collectQuestion,
  leave: {
    title: '单据未保存',
    desc: '当前单据已修改，如退出当前页面，会导致单据内容丢失。可将当前页内容保存为草稿。是否保存为草稿？',
  },
  sameName: {
    title: '客户列表中存在重名客户',
    desc: '客户列表中存在与该客户名称相同的客户，可能会导致报表、报盘表、单据详情等页面显示信息重复，是否确认新增客户？',
  },
  inTheWay: {
    title: '无法强制修改',
    desc: '当前单据存在与其他单据的关联关系，本次强制修改后，会导致关联单据的内容不准（如商品数量、结算关系等数据），须先行修改其他关联单据内容，方可执行修改操作。',
  },
} satisfies Record<string, Confirmation>

/**
 * A key added to `salesQuestions` becomes required in each object of this type.
 */
export type FormQuestions = Record<keyof typeof salesQuestions, Confirmation>

export const removeQuestions = {
  del: { title: '删除草稿', desc: '您确认要删除草稿吗？' },
  forceDel: {
    title: '强制删除',
    subTitle: '您确认要强制删除吗？',
    desc: '强制删除后，原单据将无法恢复，单据产生的物流钱流影响将被回溯。',
  },
  inTheWay: {
    title: '无法强制删除',
    desc: '当前单据存在与其他单据的关联关系，（如删除则会导致商品成本价计算不准、商品物流钱流来源丢失等问题），须删除其他关联单据后，方可执行删除操作。',
  },
} satisfies Record<string, Confirmation>
