export const changeQuestion = { title: '编辑', desc: '您确认要编辑商品的信息吗？' }

export const sameGoodsQuestion = {
  title: '商品库中存在重复商品',
  desc: '商品列表中存在与该商品名称、国家、厂号、规格均相同的商品，可能会导致报表、报盘表等页面显示信息重复，是否确认新增商品？',
}

/** Documents count on the stock that the goods started with. */
export const refusal = {
  title: '无法修改',
  desc: '修改的内容存在与其他单据的关联关系，修改后，会导致关联单据的内容不准（如商品数量、结算金额等数据），须先行修改其他关联单据内容，方可执行修改操作。',
}
