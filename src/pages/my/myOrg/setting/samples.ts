/** What the two pages show that only illustrate a certification. Nothing in the app leads to them. */
export const sampleCard = {
  group: {
    groupName: '示例冻品贸易有限公司',
    groupFaceUrl: '/static/icon/user/companyB.png',
    createdTime: '2024-03-18',
  },
  creator: '张三',
}
