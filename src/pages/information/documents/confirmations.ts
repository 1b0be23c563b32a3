/** What the user is asked, or told, before something happens to a document. */
import type { Confirmation } from '@/hooks/useConfirm'

export const confirmChange: Confirmation = {
  title: '强制修改',
  subTitle: '您确认要强制修改吗？',
  desc: '强制修改后，单据产生的物流钱流影响将同步修改至全局。',
}

export const confirmSettle = (desc?: string): Confirmation => ({
  title: '结算单据',
  subTitle: '您确认要结算单据吗？',
  desc,
})

export const COLLECTS =
  '结算单据后，将新增一笔“收款单”，该收款单将关联本订单信息（客户、待结算款项），收款单成功创建并结算全部金额后，订单状态变更为“已结算”'

export const confirmPost = (desc: string): Confirmation => ({
  title: '单据过账',
  subTitle: '您确认要过账单据吗？',
  desc,
})

/** `draft` names what the copy will be, `contents` what it takes over. */
export const confirmCopy = (draft: string, contents = '客户、商品、折扣'): Confirmation => ({
  title: '复制单据',
  subTitle: '您确认要复制单据吗？',
  desc: `复制单据后，将当前单据中${contents}等内容生成一张未过账的草稿状态${draft}。`,
})

export const confirmDeleteDraft: Confirmation = { title: '删除', desc: '您确认删除该记录吗？' }

export const confirmForceDelete: Confirmation = {
  title: '强制删除',
  subTitle: '您确认要强制删除吗？',
  desc: '强制删除后，原单据将无法恢复，单据产生的物流钱流影响将被回溯。',
}

export const changeRefused: Confirmation = {
  title: '无法强制修改',
  desc: '当前单据存在与其他单据的关联关系，本次强制修改后，会导致关联单据的内容不准（如商品数量、结算关系等数据），须先行修改其他关联单据内容，方可执行修改操作。',
}

export const confirmSameSupplier: Confirmation = {
  title: '档案中存在重名供应商',
  desc: '供应商列表中存在与该供应商名称相同的供应商，可能会导致报表页面显示信息重复，是否确认新增供应商？',
}

const UNSAVED = '当前单据已修改，如退出当前页面，会导致单据内容丢失。'

/** The back key on a changed sale, collection or payment. */
export const confirmDraft: Confirmation = {
  title: '单据未保存',
  desc: `${UNSAVED}可将当前页内容保存为草稿。是否保存为草稿？`,
}

/** The back key on a changed document of the purchase side. */
export const confirmKeep = {
  asDraft: {
    title: '单据未保存',
    subTitle: `${UNSAVED}可将当前页内容保存为草稿。`,
    desc: '是否保存为草稿？',
  },
  asChange: { title: '单据未保存', subTitle: UNSAVED, desc: '是否保存？' },
} satisfies Record<string, Confirmation>
