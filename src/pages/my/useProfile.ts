import { computed, shallowRef, watch } from 'vue'
import * as account from '@/api/uac/account'
import { ProfilePart } from '@/api/uac/account'
import { loadProfile, type UserProfile } from '@/api/uac/user'
import { useRecord } from '@/hooks/useRecord'
import { useSubmit } from '@/hooks/useSubmit'
import { followGroup } from '@/pages/login/utils/login'
import { showToast } from '@/shell/feedback'
import { onShow } from '@/shell/page'
import { useUserInfo } from '@/store/modules/userInfo'
import userInfoData from '@/utils/imUserInfo'
import { getItem } from '@/shell/storage'
import type { Profile } from './rules'

/** The user's own profile, read anew each time the page is shown. */
export function useProfile() {
  const profile = shallowRef<UserProfile>()
  const formData = computed<Profile>(() => profile.value ?? {})
  const { state, load } = useRecord(
    () => loadProfile(getItem<string>('userId')),
    loaded => (profile.value = loaded),
    { isReadOnly: true },
  )
  // Not with a profile that was seen before: the rest of the app would go back to it.
  watch(
    () => state.value === 'ready' && profile.value,
    read => {
      if (!read) return
      useUserInfo().setGoodsCategory(read)
      void followGroup(read)
    },
  )

  async function getUserInfo() {
    await load()
    // Signed out of the messaging service, the copy of its profile just stays as it is.
    userInfoData()
      .updateUserInfo()
      .catch(() => undefined)
  }
  onShow(getUserInfo)

  const { run, send } = useSubmit()
  const setUserInfo = (fields: account.BasicFields) =>
    run(async () => {
      if (!(await send(() => account.modify({ ...fields, type: ProfilePart.basics }), { readAgain: load })))
        return
      showToast('修改成功')
      await getUserInfo()
    }, Object.keys(fields).join())

  return { formData, state, getUserInfo, setUserInfo }
}
