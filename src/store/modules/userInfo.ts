import { defineStore } from 'pinia'
import { isSameId } from '@/api/envelope'
import { endTokens } from '@/api/renewal'
import type { LoginAuthDto, TokenRecord } from '@/api/uac/user'
import { isOnTop, openLogin } from '@/shell/navigation'
import { endSession } from '@/shell/sessionEnd'
import { clearStorage, delItem, getItem, setItem } from '@/shell/storage'
import { loginPage } from '@/pages'
import { store } from '..'

/** What is deleted from the storage when a login expires, while the user's unsent entries stay. */
const PERSONAL = [
  'access_token',
  'refresh_token',
  'userSig',
  'groupId',
  'loginName',
  'nickName',
  'mobileNo',
  'userInfo',
]

const emptySession = () => ({ access_token: '', refresh_token: '', userId: '', userSig: '' })

const useStore = defineStore('userInfo', {
  state: () => ({
    ...emptySession(),
    wechatInfo: { avatarUrl: '', nickName: '' },
    loginName: '',
    nickName: '',
    mobileNo: '',
    isIdentification: false,
    groupId: '',
    /** The keys of the followed goods categories, joined by "、". */
    goodsCategory: '',
    goodsCategoryArray: [] as string[],
    goodsCategoryDesc: '',
    serviceUserId: '',
  }),
  actions: {
    /** Takes up the stored login, with what the phone remembers of its user. False when there is none. */
    resume() {
      if (!['access_token', 'userId', 'userSig'].every(key => getItem(key))) return false
      for (const key of [...Object.keys(emptySession()), 'groupId', 'loginName', 'nickName', 'mobileNo'])
        Object.assign(this, { [key]: getItem(key) })
      return true
    },
    /** The browser's tabs share one storage: another tab may have logged out, or signed in as somebody else. */
    ownsLogin() {
      return isSameId(this.userId, getItem<string>('userId')) && Boolean(getItem('access_token'))
    },
    setUserInfo({ access_token, refresh_token, userId, userSig }: TokenRecord) {
      const last = getItem('userId')
      // A login that has expired leaves its stored data to the same user only.
      if (last && String(last) !== String(userId)) {
        endTokens(clearStorage)
        void endSession()
      }
      Object.assign(this, { access_token, refresh_token, userId, userSig })
      for (const [key, value] of Object.entries({ access_token, refresh_token, userSig, userId }))
        setItem(key, value)
      return true
    },
    setAfterUserInfo(user: LoginAuthDto) {
      const { loginName, nickName, mobileNo, isIdentification, groupId, serviceUserId } = user
      // The login itself has named its user already, and an answer without an id must not end it.
      const userId = user.userId || this.userId
      Object.assign(this, { loginName, nickName, mobileNo, userId, isIdentification, groupId, serviceUserId })
      for (const [key, value] of Object.entries({ groupId, loginName, nickName, mobileNo }))
        setItem(key, value)
      return true
    },
    setMobile(mobileNo: string) {
      this.mobileNo = mobileNo
      setItem('mobileNo', mobileNo)
    },
    setWechatInfo({ avatarUrl, nickName }: { avatarUrl: string; nickName: string }) {
      this.wechatInfo = { avatarUrl, nickName }
      return true
    },
    setGoodsCategory(profile: { goodsCategory: string; goodsCategoryDesc: string }) {
      this.goodsCategory = profile.goodsCategory
      this.goodsCategoryDesc = profile.goodsCategoryDesc
      this.goodsCategoryArray = this.goodsCategory ? this.goodsCategory.split('、') : []
      return true
    },
    /** Forgets the user, on the phone and in memory, and opens the login page. */
    async logOut() {
      endTokens(clearStorage)
      await this.leaveSession()
      return true
    },
    /** The login has ended without the user's will: what he has not sent waits on the phone, for him alone. */
    async expire() {
      // Another tab may have signed in as somebody else.
      if (this.ownsLogin()) endTokens(() => PERSONAL.forEach(delItem))
      await this.leaveSession()
    },
    /** Ends the session of this browser tab, and leaves the storage alone. */
    async leaveSession() {
      this.$reset()
      const forgotten = endSession()
      if (!isOnTop(loginPage)) await openLogin()
      await forgotten
    },
  },
})

export const useUserInfo = () => useStore(store)
