import type { PhoneAnswers } from '../../src/shell/answers.ts'
import { people } from '../people.ts'

/** What a browser can't do or know, as the phone of a trader in Shanghai would answer. */
export const phoneAnswers: PhoneAnswers = {
  wechat: { openId: 'oKS-sample-7f3a91', nickName: '冻品小店', avatarUrl: '' },
  contacts: people.slice(2, 10).map(({ nickName, mobileNo }) => ({
    displayName: nickName,
    phoneNumbers: [mobileNo.replace(/^(\d{3})(\d{4})/, '$1 $2 ')],
  })),
  location: {
    latitude: 31.23517,
    longitude: 121.50609,
    address: { province: '上海市', city: '上海市', district: '浦东新区', street: '世纪大道' },
  },
  share: true,
  installer: true,
  faceCheck: true,
}
